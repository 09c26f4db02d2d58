-- What customers read of a quote by a link. The server can't read quotes: a device publishes a copy of what the paper
-- shows, without costs and markup. Its contents never change, only the last day does.
create table public.public_quotes (
  uid uuid not null references auth.users on delete cascade,
  quote_id text not null check (length(quote_id) between 1 and 200),
  quote jsonb not null default '{}' check (octet_length(quote::text) <= 2000000),
  -- Of the quote as it was sent: answers stand for nothing else.
  content_hash text not null check (content_hash ~ '^[0-9a-f]{64}$'),
  -- Its file in the bucket `quote-papers`.
  paper text not null default '' check (length(paper) <= 500),
  last_day date not null,
  withdrawn_at timestamptz,
  published_at timestamptz not null default now(),
  primary key (uid, quote_id)
);
call private.register_table('public_quotes', owner_column => 'uid');
grant select on public.public_quotes to authenticated;
create policy "own quotes" on public.public_quotes for select to authenticated using (uid = (select auth.uid()));

-- Of a link only the hash is known. Two devices that publish the same quote each make one, and both open it.
create table private.quote_links (
  token_hash text primary key check (length(token_hash) = 64),
  uid uuid not null,
  quote_id text not null,
  is_withdrawn boolean not null default false,
  foreign key (uid, quote_id) references public.public_quotes on delete cascade
);
create index on private.quote_links (uid, quote_id);

-- Who has entered the right postal code may answer for two hours.
create table private.quote_visits (
  proof_hash text primary key,
  uid uuid not null,
  quote_id text not null,
  checked_at timestamptz not null default now(),
  foreign key (uid, quote_id) references public.public_quotes on delete cascade
);
create index on private.quote_visits (uid, quote_id);

create table private.wrong_quote_codes (
  uid uuid not null,
  quote_id text not null,
  address_hash text not null,
  tried_at timestamptz not null default clock_timestamp(),
  foreign key (uid, quote_id) references public.public_quotes on delete cascade
);
create index on private.wrong_quote_codes (uid, quote_id, tried_at);

alter table public.quote_acceptance_events
  add column signer_name text check (length(signer_name) <= 200),
  -- Drawn by the customer, if they liked: a data address.
  add column signature text check (length(signature) <= 500000);

-- PDFs of quotes: <owner>/<quote>/<hash>.pdf as sent, and signed.pdf, which only the server writes.
insert into storage.buckets (id, name, file_size_limit, allowed_mime_types)
values ('quote-papers', 'quote-papers', 20 * 1024 * 1024, '{application/pdf}');
create policy "read own quote papers" on storage.objects for select to authenticated
  using (bucket_id = 'quote-papers' and (storage.foldername(name))[1] = (select auth.uid())::text);
create policy "add own quote papers" on storage.objects for insert to authenticated
  with check (bucket_id = 'quote-papers' and (storage.foldername(name))[1] = (select auth.uid())::text
    and name !~ '/signed\.pdf$');
create policy "erase own quote papers" on storage.objects for delete to authenticated
  using (bucket_id = 'quote-papers' and (storage.foldername(name))[1] = (select auth.uid())::text);

create function private.is_quote_cancelled(owner uuid, quote text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.document_numbers where uid = owner and corrects = quote and kind = 'quote')
$$;

-- Safe to repeat: what stands is kept, and the link opens it too.
create function public.publish_quote(
  p_quote_id text, p_quote jsonb, p_content_hash text, p_paper text, p_last_day date, p_token_hash text
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := auth.uid();
begin
  perform private.hold_numbers();
  if not private.has_consented('cloud_sync') then
    raise exception 'consent_required' using errcode = '42501';
  elsif not exists (
    select from public.document_numbers where uid = me and document_id = p_quote_id and kind = 'quote' and corrects is null
  ) then
    perform private.refuse(409, 'no_number', 'Only a quote with a number can be published.');
  elsif private.is_quote_cancelled(me, p_quote_id) then
    perform private.refuse(409, 'cancelled', 'This quote was cancelled.');
  elsif private.plain_postal_code(p_quote #>> '{customerSnapshot,postalCode}') = '' then
    perform private.refuse(400, 'no_postal_code', 'Without a postal code nobody can open the link.');
  end if;
  insert into public.public_quotes as known (uid, quote_id, quote, content_hash, paper, last_day)
  values (me, p_quote_id, p_quote, p_content_hash, p_paper, p_last_day)
  on conflict (uid, quote_id) do update
  set quote = excluded.quote, content_hash = excluded.content_hash, paper = excluded.paper, last_day = excluded.last_day,
    withdrawn_at = null, published_at = now()
  where known.withdrawn_at is not null;
  insert into private.quote_links (token_hash, uid, quote_id) values (p_token_hash, me, p_quote_id)
  on conflict do nothing;
  if not exists (
    select from private.quote_links
    where token_hash = p_token_hash and uid = me and quote_id = p_quote_id and not is_withdrawn
  ) then
    perform private.refuse(409, 'link_ended', 'This link has ended. Make a new one.');
  end if;
end $$;

-- Gives a quote that nobody has answered a new last day, and the paper that says so. Number and link stay.
create function public.extend_quote_link(p_quote_id text, p_last_day date, p_paper text default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.hold_numbers();
  update public.public_quotes set last_day = p_last_day, paper = coalesce(p_paper, paper)
  where uid = auth.uid() and quote_id = p_quote_id and withdrawn_at is null
    and not private.is_quote_cancelled(uid, quote_id)
    and not exists (
      select from public.quote_acceptance_events as event
      where event.uid = auth.uid() and event.quote_id = p_quote_id
    );
  if not found then
    perform private.refuse(409, 'closed', 'This quote was answered, withdrawn or cancelled.');
  end if;
end $$;

-- Its links never open again, and what they showed is gone.
create function public.withdraw_quote_link(p_quote_id text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.hold_numbers();
  update private.quote_links set is_withdrawn = true where uid = auth.uid() and quote_id = p_quote_id;
  update public.public_quotes set quote = '{}', withdrawn_at = now()
  where uid = auth.uid() and quote_id = p_quote_id and withdrawn_at is null;
end $$;

-- Answers {state}, with the copy where it is "open". Three wrong codes within a minute lock the link for five minutes for
-- that address in the network; ten in a day, from anywhere, until the next day.
create function public.open_quote(link_token_hash text, postal_code text, address_hash text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  shown public.public_quotes;
  link private.quote_links;
  event public.quote_acceptance_events;
  midnight timestamptz := private.berlin_day()::timestamp at time zone 'Europe/Berlin';
  locked_until timestamptz;
  tries timestamptz[];
  proof text;
begin
  select * into link from private.quote_links where token_hash = link_token_hash;
  if link.uid is null then return '{"state": "missing"}'; end if;
  -- Of many guesses sent at once each waits for the one before it.
  select * into shown from public.public_quotes where uid = link.uid and quote_id = link.quote_id for update;
  select * into event from public.quote_acceptance_events where uid = link.uid and quote_id = link.quote_id;
  if link.is_withdrawn or shown.withdrawn_at is not null or private.is_quote_cancelled(link.uid, link.quote_id) then
    return '{"state": "withdrawn"}';
  elsif (case when event.id is null then shown.last_day < private.berlin_day()
    else event.answered_at < now() - interval '30 days' end) then
    return '{"state": "expired"}';
  end if;

  for attempt in 1..2 loop
    if (select count(*) from private.wrong_quote_codes
      where uid = shown.uid and quote_id = shown.quote_id and tried_at >= midnight) >= 10 then
      locked_until := midnight + interval '1 day';
    else
      tries := array(select tried_at from private.wrong_quote_codes as wrong
        where uid = shown.uid and quote_id = shown.quote_id and wrong.address_hash = open_quote.address_hash
        order by tried_at desc limit 3);
      if tries[3] > tries[1] - interval '1 minute' then locked_until := tries[1] + interval '5 minutes'; end if;
    end if;
    if locked_until > clock_timestamp() then
      return jsonb_build_object('state', 'locked', 'seconds', ceil(extract(epoch from locked_until - clock_timestamp())));
    elsif attempt = 2 then
      return '{"state": "wrong"}';
    elsif postal_code is null then
      return jsonb_build_object('state', 'closed', 'customer', shown.quote #> '{customerSnapshot,name}',
        'seller', shown.quote #> '{seller,name}');
    end if;
    exit when private.plain_postal_code(postal_code)
      = private.plain_postal_code(shown.quote #>> '{customerSnapshot,postalCode}');
    insert into private.wrong_quote_codes (uid, quote_id, address_hash)
    values (shown.uid, shown.quote_id, open_quote.address_hash);
  end loop;

  delete from private.quote_visits where checked_at < now() - interval '2 hours';
  proof := encode(sha256(uuid_send(gen_random_uuid()) || uuid_send(gen_random_uuid())), 'hex');
  insert into private.quote_visits (proof_hash, uid, quote_id)
  values (encode(sha256(convert_to(proof, 'utf8')), 'hex'), shown.uid, shown.quote_id);
  return private.visited_quote(shown, event) || jsonb_build_object('state', 'open', 'linkId', proof);
end $$;

create function private.visited_quote(shown public.public_quotes, event public.quote_acceptance_events) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object('uid', shown.uid, 'quoteId', shown.quote_id, 'quote', shown.quote, 'paper', shown.paper,
    'lastDay', shown.last_day, 'contentHash', shown.content_hash, 'event', case when event.id is not null then to_jsonb(event) end)
$$;

-- The same for whoever has entered the postal code of this link within two hours.
create function public.read_visited_quote(link_token_hash text, proof text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  visit private.quote_visits;
  shown public.public_quotes;
  event public.quote_acceptance_events;
begin
  select known.* into visit from private.quote_visits as known join private.quote_links as link using (uid, quote_id)
  where known.proof_hash = encode(sha256(convert_to(proof, 'utf8')), 'hex') and link.token_hash = link_token_hash
    and not link.is_withdrawn and known.checked_at > now() - interval '2 hours';
  select * into shown from public.public_quotes
  where uid = visit.uid and quote_id = visit.quote_id and withdrawn_at is null;
  if shown.uid is null then return null; end if;
  select * into event from public.quote_acceptance_events where uid = shown.uid and quote_id = shown.quote_id;
  return private.visited_quote(shown, event) || jsonb_build_object('checkedAt', visit.checked_at);
end $$;

-- Takes the one answer that a quote gets, and tells the seller. Asked again it answers the same row; another answer is
-- refused. What was chosen has been checked against the shown. Answers {state}, and the row where it is "answered".
create function public.answer_quote(p_uid uuid, p_quote_id text, p_answer jsonb, p_total text) returns jsonb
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
    terms_hash, address_hash, browser_hash, code_checked_at, signer_name, signature)
  values (p_uid, p_quote_id, given.answer, given.alternatives, given.options, given.decline_reason, given.content_hash,
    given.terms_hash, given.address_hash, given.browser_hash, given.code_checked_at, given.signer_name, given.signature)
  returning * into event;
  facts := jsonb_build_object('answer', event.answer, 'quoteNumber', shown.quote -> 'quoteNumber',
    'customer', shown.quote #> '{customerSnapshot,name}', 'total', p_total);
  perform private.tell_person(p_uid, 'quote_answer', 'quote_answer_' || event.id, facts, '/accounting/quotes/' || p_quote_id);
  perform private.mail_owner(p_uid, case event.answer when 'accepted' then 'quoteAccepted' else 'quoteDeclined' end,
    facts || jsonb_build_object('quoteId', p_quote_id));
  return jsonb_build_object('state', 'answered', 'event', event);
end $$;

revoke execute on function private.is_quote_cancelled, private.visited_quote, public.publish_quote,
  public.extend_quote_link, public.withdraw_quote_link, public.open_quote, public.read_visited_quote, public.answer_quote
  from public;
grant execute on function public.publish_quote, public.extend_quote_link, public.withdraw_quote_link to authenticated;
grant execute on function public.open_quote, public.read_visited_quote, public.answer_quote to service_role;

create function private.end_public_quotes() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.public_quotes where uid = new.uid;
  return null;
end $$;
revoke execute on function private.end_public_quotes from public;
create trigger end_public_quotes after update on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.end_public_quotes();
