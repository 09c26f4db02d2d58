-- What people have agreed to stays as they read it, also for whoever wrote it: a hash stands for one content, and a file
-- for the upload that was there when they agreed. Another upload under the same name has another `version`.

alter table public.contracts add column scan_versions text[] not null default '{}';
alter table public.submitted_expenses add column receipt_version text;
alter table public.quote_acceptance_events add column paper_version text;

create function private.file_version(bucket text, path text) returns text
language sql stable security definer set search_path = '' as $$
  select version from storage.objects where bucket_id = bucket and name = path
$$;

-- A scan counts from the moment it is put before both sides, and another one only after the contract was taken back. It
-- lies in the folder of the contract: a file elsewhere could change.
create function private.note_scan() returns trigger
language plpgsql set search_path = '' as $$
declare
  path text := substring(new.analog_file from '^https?://[^/]+/storage/v1/object/[a-z]+/contract-uploads/([^?]+)');
begin
  if path is null or not starts_with(path, concat_ws('/', new.creator_uid, new.id, '')) then
    new.analog_file := null;
  elsif tg_op = 'INSERT' or old.analog_file is null or new.scan_versions = '{}' then
    new.scan_versions := array_remove(new.scan_versions || private.file_version('contract-uploads', path), null);
  end if;
  return new;
end $$;
create trigger note_scan before insert or update on public.contracts
  for each row execute function private.note_scan();
update public.contracts set analog_file = analog_file where analog_file is not null;

-- The policies of the contracts say who reads them, and with them their scans.
drop policy "both sides read signed contracts" on storage.objects;
create policy "both sides read signed contracts" on storage.objects for select to authenticated
  using (bucket_id = 'contract-uploads' and version in (select unnest(scan_versions) from public.contracts));

create function private.shows_shared_text(link public.contract_signing_links, shared public.contracts) returns boolean
language sql immutable set search_path = '' as $$
  select link.contract_id = shared.id and link.created_by = shared.creator_uid and link.content_hash = shared.content_hash
    and (link.contract -> 'formData', link.contract ->> 'tariffId', link.contract ->> 'language')
      = (shared.form_data, shared.tariff_id, shared.language)
$$;

create or replace function public.share_contract(contract jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := auth.uid();
  project text := contract ->> 'project_id';
  shared public.contracts;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  elsif not private.has_consented('cloud_sync') then
    raise exception 'consent_required' using errcode = '42501';
  elsif not exists (select from private.my_projects() as mine where mine = project) then
    perform private.refuse(403, 'no_member', 'Only members of a project send contracts there.');
  end if;
  insert into public.contracts as known
    (id, project_id, creator_uid, sent_by, contractor_uid, form_data, tariff_id, language, content_hash, analog_file)
  values (contract ->> 'id', project, me, me,
    -- A stranger gets no contracts.
    (select uid from public.project_members where project_id = project and uid::text = contract ->> 'contractor_uid'),
    contract -> 'form_data', contract ->> 'tariff_id', contract ->> 'language', contract ->> 'content_hash',
    contract ->> 'analog_file')
  on conflict (id) do update
  set status = 'pending_signature', sent_by = me, contractor_uid = excluded.contractor_uid,
    form_data = excluded.form_data, tariff_id = excluded.tariff_id, language = excluded.language,
    content_hash = excluded.content_hash,
    -- Taken back, it has none.
    analog_file = coalesce(known.analog_file, excluded.analog_file)
  where known.creator_uid = me and known.project_id = excluded.project_id
    and (known.status = 'draft' or (known.content_hash, known.form_data, known.tariff_id, known.language)
      = (excluded.content_hash, excluded.form_data, excluded.tariff_id, excluded.language))
  returning * into shared;
  if shared.id is null then
    perform private.refuse(409, 'changed', 'Another version of this contract waits for its signatures.');
  end if;
  -- Somebody may have signed by a link before the project was shared.
  update public.contracts set signature_contractor = link.signature
  from public.contract_signing_links as link
  where contracts.id = shared.id and signature_contractor is null and link.contract_id = shared.id
    and link.ended is null and link.signature is not null and private.shows_shared_text(link, shared);
  return (select to_jsonb(stored) from public.contracts as stored where id = shared.id);
end $$;

create or replace function private.take_link_signature() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.contracts as shared set signature_contractor = new.signature
  where id = new.contract_id and private.shows_shared_text(new, shared)
    and signature_contractor is null and status <> 'draft';
  return null;
end $$;

create or replace function public.check_signing_link(link_token_hash text, postal_code text default null, link_password_hash text default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  link public.contract_signing_links;
  known_code text;
  wrong int;
begin
  -- Of many guesses sent at once each waits for the one before it.
  select * into link from public.contract_signing_links where token_hash = link_token_hash for update;
  if link.id is null then return '{"state": "missing"}'; end if;
  if link.ended is not null then return jsonb_build_object('state', link.ended); end if;
  if link.expires_at <= now() and link.signature is null then return '{"state": "expired"}'; end if;
  if link.locked_until > now() then
    return jsonb_build_object('state', 'locked', 'seconds', ceil(extract(epoch from link.locked_until - now())));
  end if;
  known_code := private.plain_postal_code(link.contract #>> '{formData,contractor,zip}');
  if postal_code is null and link_password_hash is null then
    return jsonb_build_object('state', 'closed', 'requiresPostalCode', known_code <> '',
      'requiresPassword', link.password_hash is not null);
  end if;
  if (known_code = '' or known_code = private.plain_postal_code(postal_code))
    and (link.password_hash is null or link.password_hash is not distinct from link_password_hash) then
    update public.contract_signing_links set wrong_tries = 0, locked_until = null where id = link.id;
    if link.signature is null then
      return jsonb_build_object('state', 'open', 'linkId', link.id, 'contract', link.contract, 'expiresAt', link.expires_at);
    end if;
    return jsonb_build_object('state', 'signed', 'expiresAt', link.expires_at, 'contract', link.contract || jsonb_build_object(
      'signatureContractor', link.signature,
      'signatureProducer', coalesce(link.countersignature, nullif(link.contract -> 'signatureProducer', 'null'), (
        -- Others who manage the project may have signed in its shared copy.
        select signature_producer from public.contracts as shared
        where id = link.contract_id and private.shows_shared_text(link, shared)))));
  end if;
  wrong := link.wrong_tries + 1;
  update public.contract_signing_links
  set wrong_tries = wrong,
    locked_until = case when wrong % 5 = 0 then now() + interval '15 minutes' * power(2, least(wrong / 5 - 1, 10)) end
  where id = link.id
  returning locked_until into link.locked_until;
  if link.locked_until is null then return '{"state": "wrong"}'; end if;
  return jsonb_build_object('state', 'locked', 'seconds', ceil(extract(epoch from link.locked_until - now())));
end $$;

-- One step of what was handed in, by either side as far as it may take it. The receipt of an approved expense is the one
-- that was there.
create or replace function public.move_submitted_expense(row_id uuid, read_version integer, new_status text)
returns setof public.submitted_expenses
language plpgsql security definer set search_path = '' as $$
declare
  known public.submitted_expenses;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  select * into known from public.submitted_expenses
  where id = row_id and auth.uid() in (crew_uid, owner_uid) for update;
  if known.id is null then
    perform private.refuse(404, 'no_expense', 'There is no such expense.');
  elsif known.version <> read_version then
    perform private.refuse(409, 'expense_has_changed', 'This expense has changed since you read it. Look at it again.');
  elsif not exists (
    select from (values
      ('submitted', 'approved', false), ('submitted', 'draft', true), ('approved', 'reimbursed', true),
      ('approved', 'submitted', false), ('reimbursed', 'approved', false)) as step (before, after, is_by_either)
    where before = known.status and after = new_status and (is_by_either or auth.uid() = known.owner_uid)
  ) then
    perform private.refuse(403, 'no_such_step', 'You can’t take this step.');
  end if;
  return query
    update public.submitted_expenses
    set (status, version, events, updated_at, receipt_version)
      = (new_status, version + 1, events || private.expense_event(new_status), clock_timestamp(),
        case when new_status in ('approved', 'reimbursed')
          then coalesce(receipt_version, private.file_version('receipts', crew_uid || '/' || receipt)) end)
    where id = row_id
    returning *;
end $$;
update public.submitted_expenses set receipt_version = private.file_version('receipts', crew_uid || '/' || receipt)
where status in ('approved', 'reimbursed');

drop policy "project owners read handed-in receipts" on storage.objects;
create policy "project owners read handed-in receipts" on storage.objects for select to authenticated
  using (bucket_id = 'receipts' and (
    name in (
      select crew_uid::text || '/' || receipt from public.submitted_expenses
      where owner_uid = (select auth.uid()) and status <> 'draft' and receipt_version is null)
    or version in (select receipt_version from public.submitted_expenses where owner_uid = (select auth.uid()))));

-- Whoever replaced an agreed file by mistake would take it from the other side. Deleting one stays possible.
create function private.is_agreed_file(file_version text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.contracts where file_version = any (scan_versions))
    or exists (select from public.submitted_expenses where receipt_version = file_version)
$$;
create policy "agreed files are not replaced" on storage.objects as restrictive for update to authenticated
  using (bucket_id not in ('contract-uploads', 'receipts') or not private.is_agreed_file(version));

-- The page with the customer's signature belongs to the paper that they accepted.
create or replace function public.answer_quote(p_uid uuid, p_quote_id text, p_answer jsonb, p_total text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  shown public.public_quotes;
  event public.quote_acceptance_events;
  given public.quote_acceptance_events := jsonb_populate_record(null::public.quote_acceptance_events, p_answer);
  facts jsonb;
begin
  -- The seller may be cancelling it: whoever is first holds this.
  perform pg_advisory_xact_lock(hashtextextended('document_numbers ' || p_uid, 0));
  select * into shown from public.public_quotes where uid = p_uid and quote_id = p_quote_id for update;
  select * into event from public.quote_acceptance_events where uid = p_uid and quote_id = p_quote_id;
  if shown.withdrawn_at is not null or private.is_quote_cancelled(p_uid, p_quote_id) then
    return '{"state": "withdrawn"}';
  elsif event.id is not null then
    return case when (event.answer, event.alternatives, event.options) = (given.answer, given.alternatives, given.options)
      then jsonb_build_object('state', 'answered', 'event', event) else '{"state": "other_answer"}' end;
  elsif shown.content_hash is distinct from given.content_hash then
    return '{"state": "changed"}';
  elsif shown.last_day < private.berlin_day() then
    return '{"state": "expired"}';
  end if;
  insert into public.quote_acceptance_events (uid, quote_id, answer, alternatives, options, decline_reason, content_hash,
    terms_hash, address_hash, browser_hash, code_checked_at, signer_name, signature, paper_version)
  values (p_uid, p_quote_id, given.answer, given.alternatives, given.options, given.decline_reason, given.content_hash,
    case given.answer when 'accepted' then coalesce(given.terms_hash, shown.quote #>> '{terms,hash}') end,
    given.address_hash, given.browser_hash, given.code_checked_at, given.signer_name, given.signature,
    private.file_version('quote-papers', shown.paper))
  returning * into event;
  -- Only who came by the link had to enter a postal code.
  if event.code_checked_at is not null then
    facts := jsonb_build_object('answer', event.answer, 'quoteNumber', shown.quote -> 'quoteNumber',
      'customer', shown.quote #> '{customerSnapshot,name}', 'total', p_total);
    perform private.tell_person(p_uid, 'quote_answer', 'quote_answer_' || event.id, facts,
      '/accounting/quotes/' || p_quote_id);
    perform private.mail_owner(p_uid, case event.answer when 'accepted' then 'quoteAccepted' else 'quoteDeclined' end,
      facts || jsonb_build_object('quoteId', p_quote_id));
  end if;
  return jsonb_build_object('state', 'answered', 'event', event);
end $$;

create function public.is_accepted_paper(p_uid uuid, p_quote_id text) returns boolean
language sql stable security definer set search_path = '' as $$
  select event.paper_version = coalesce(private.file_version('quote-papers', shown.paper), '')
  from public.quote_acceptance_events as event join public.public_quotes as shown using (uid, quote_id)
  where event.uid = p_uid and event.quote_id = p_quote_id
$$;
comment on function public.is_accepted_paper is
  'Whether the PDF of a quote is still the one that its customer accepted; null where nobody noted which one that was';

revoke execute on function private.file_version, private.note_scan, private.shows_shared_text, private.is_agreed_file,
  public.is_accepted_paper from public;
grant execute on function private.is_agreed_file to authenticated;
grant execute on function public.is_accepted_paper to service_role;
