-- Contracts of shared projects, from the moment they are ready to sign: what both sides and those who manage contracts
-- read. Drafts stay with who writes them. A contract that its writer takes back is a "draft" here too, and says nothing.
create table public.contracts (
  id text primary key check (length(id) <= 200),
  project_id text not null references public.projects on delete cascade,
  creator_uid uuid not null references auth.users on delete cascade,
  sent_by uuid references auth.users on delete set null,
  contractor_uid uuid references auth.users on delete set null,
  status text not null default 'pending_signature' check (length(status) <= 40),
  form_data jsonb not null default '{}' check (octet_length(form_data::text) <= 1000000),
  tariff_id text not null default '__none__' check (length(tariff_id) <= 200),
  language text not null default 'de' check (language in ('de', 'en', 'fr', 'it')),
  -- Of what the contract says: signatures stand for nothing else.
  content_hash text not null check (length(content_hash) = 64),
  signature_producer jsonb,
  signature_contractor jsonb,
  -- The scan of a contract that was signed on paper.
  analog_file text check (length(analog_file) <= 2000),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.contracts (project_id);
create index on public.contracts (creator_uid);
create index on public.contracts (contractor_uid);
call private.register_table('contracts', owner_column => 'creator_uid');

create function private.my_projects_with_contracts() returns setof text
language sql stable security definer set search_path = '' as $$
  select project_id from public.project_members
  where uid = auth.uid() and (role = 'owner' or can_view_all_contracts)
$$;
revoke execute on function private.my_projects_with_contracts from public;
grant execute on function private.my_projects_with_contracts to anon, authenticated;

-- Nobody writes these rows but the procedures below, so an old copy can wipe no signature.
grant select on public.contracts to authenticated;
create policy "both sides read" on public.contracts for select to authenticated
  using ((select auth.uid()) in (creator_uid, sent_by, contractor_uid)
    or project_id in (select private.my_projects_with_contracts()));
alter publication supabase_realtime add table public.contracts;

create function private.settle_contract() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.updated_at := clock_timestamp();
  if new.status <> 'draft' then
    new.status := case
      when new.analog_file is not null then 'analog_uploaded'
      when new.signature_producer is not null and new.signature_contractor is not null then 'fully_signed'
      when new.signature_producer is not null then 'signed_producer'
      when new.signature_contractor is not null then 'signed_contractor'
      else 'pending_signature' end;
  end if;
  return new;
end $$;
create trigger settle before insert or update on public.contracts
  for each row execute function private.settle_contract();

-- Puts a contract before those who sign it. The same text again keeps its signatures. Another one has to wait until the
-- first was taken back: an old copy on some other device replaces nothing.
create function public.share_contract(contract jsonb) returns jsonb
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
    content_hash = excluded.content_hash, analog_file = excluded.analog_file
  where known.creator_uid = me and known.project_id = excluded.project_id
    and (known.status = 'draft' or known.content_hash = excluded.content_hash)
  returning * into shared;
  if shared.id is null then
    perform private.refuse(409, 'changed', 'Another version of this contract waits for its signatures.');
  end if;
  -- Somebody may have signed by a link before the project was shared.
  update public.contracts set signature_contractor = link.signature
  from public.contract_signing_links as link
  where contracts.id = shared.id and signature_contractor is null and link.contract_id = shared.id
    and link.created_by = me and link.ended is null and link.signature is not null
    and link.content_hash = shared.content_hash;
  return (select to_jsonb(stored) from public.contracts as stored where id = shared.id);
end $$;

-- Takes back a text that no longer holds.
create function public.take_contract_back(contract_id text, replaced_hash text) returns void
language sql security definer set search_path = '' as $$
  update public.contracts
  set status = 'draft', form_data = '{}', signature_producer = null, signature_contractor = null, analog_file = null
  where private.may_act() and id = contract_id and creator_uid = auth.uid() and content_hash = replaced_hash
$$;

-- Signs for the side on which the caller stands, and only the text that they have read.
create function public.sign_contract(contract_id text, signed_hash text, image text, signer_name text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := auth.uid();
  signed public.contracts;
  my_role text;
  sees_all boolean;
  signature jsonb;
begin
  if not private.may_act() then raise exception 'Not authenticated' using errcode = '28000'; end if;
  -- Of two who sign at once the second waits, and then adds to what the first has written.
  select * into signed from public.contracts where id = contract_id for update;
  select role, role = 'owner' or can_view_all_contracts into my_role, sees_all
  from public.project_members where project_id = signed.project_id and uid = me;
  if signed.id is null
    or not (sees_all is true or coalesce(me in (signed.creator_uid, signed.sent_by, signed.contractor_uid), false)) then
    perform private.refuse(404, 'missing', 'There is no such contract.');
  elsif signed.status = 'draft' or signed.content_hash is distinct from signed_hash then
    perform private.refuse(409, 'changed', 'The contract has changed. Read it again before you sign.');
  elsif length(image) > 1000000 or image !~ '^data:image/(png|jpeg|webp);base64,[A-Za-z0-9+/]+=*$'
    or coalesce(trim(signer_name), '') = '' then
    perform private.refuse(400, 'validation_failed', 'Name and signature are needed.');
  end if;
  signature := jsonb_build_object('image', image, 'name', left(trim(signer_name), 200), 'contentHash', signed_hash,
    'signedAt', to_char(now() at time zone 'utc', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'));
  -- Nobody is both sides: whom the contract pays signs for themselves, whatever else they may do in the project.
  if me = signed.contractor_uid and me <> signed.creator_uid and my_role is distinct from 'owner' then
    update public.contracts set signature_contractor = signature
    where id = contract_id and signature_contractor is null and status in ('pending_signature', 'signed_producer')
    returning * into signed;
  elsif my_role in ('owner', 'editor') then
    update public.contracts set signature_producer = signature
    where id = contract_id and signature_producer is null and status in ('pending_signature', 'signed_contractor')
    returning * into signed;
  else
    signed := null;
  end if;
  if signed.id is null then
    perform private.refuse(403, 'may_not_sign', 'You can’t sign this contract now.');
  end if;
  if signed.signature_contractor is not null then
    -- Links to the same contract are of no more use.
    update public.contract_signing_links as link set ended = 'withdrawn'
    where link.contract_id = signed.id and created_by = signed.creator_uid and ended is null and link.signature is null;
  end if;
  return to_jsonb(signed);
end $$;
revoke execute on function private.settle_contract, public.share_contract, public.take_contract_back,
  public.sign_contract from public;
grant execute on function public.share_contract, public.take_contract_back, public.sign_contract to authenticated;

-- Who signs by a link signs the shared contract as well.
create function private.take_link_signature() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.contracts set signature_contractor = new.signature
  where id = new.contract_id and creator_uid = new.created_by and content_hash = new.content_hash
    and signature_contractor is null and status <> 'draft';
  return null;
end $$;
revoke execute on function private.take_link_signature from public;
create trigger sign_shared_contract after update of signature on public.contract_signing_links
  for each row when (new.signature is not null) execute function private.take_link_signature();

-- Scans of contracts that were signed on paper: <who added it>/<contract>/<file>. Who reads the contract reads them.
insert into storage.buckets (id, name, file_size_limit, allowed_mime_types)
values ('contract-uploads', 'contract-uploads', 25 * 1024 * 1024, '{application/pdf, image/jpeg, image/png}');
create policy "own signed contracts" on storage.objects to authenticated
  using (bucket_id = 'contract-uploads' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'contract-uploads' and (storage.foldername(name))[1] = (select auth.uid())::text);
create policy "both sides read signed contracts" on storage.objects for select to authenticated
  using (bucket_id = 'contract-uploads' and exists (
    select from public.contracts as contract
    where contract.id = (storage.foldername(name))[2] and contract.creator_uid::text = (storage.foldername(name))[1]
      and contract.analog_file is not null));
