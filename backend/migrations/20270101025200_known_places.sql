-- Strangers who guess, or ask for mails, hold up nobody whose network has known the answer before. Each network has limits
-- of its own, and a wide one for all of them stays in the way of whoever comes from many.

-- Networks from which somebody signed in, or opened a link with what only its reader knows: a hash of both.
create table private.known_places (place_hash text primary key, seen_at timestamptz not null default now());
create function private.keep_place(place text) returns void
language sql security definer set search_path = '' as $$
  insert into private.known_places values (encode(sha256(convert_to(place, 'utf8')), 'hex'))
  on conflict (place_hash) do update set seen_at = now()
$$;
create function private.is_known_place(place text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from private.known_places where place_hash = encode(sha256(convert_to(place, 'utf8')), 'hex'))
$$;

-- Answers {state}, with the copy where it is "open". Three wrong codes within a minute lock the link for five minutes for
-- that network, and ten in a day until the next day. A hundred from anywhere do so for all where nobody knew the code yet.
create or replace function public.open_quote(link_token_hash text, postal_code text, address_hash text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  shown public.public_quotes;
  link private.quote_links;
  event public.quote_acceptance_events;
  midnight timestamptz := private.berlin_day()::timestamp at time zone 'Europe/Berlin';
  locked_until timestamptz;
  tries timestamptz[];
  proof text;
  reader text := concat_ws(' ', 'quote', link_token_hash, address_hash);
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
    if (select count(*) filter (where wrong.address_hash = open_quote.address_hash) >= 10
        or count(*) >= 100 and not private.is_known_place(reader)
      from private.wrong_quote_codes as wrong
      where uid = shown.uid and quote_id = shown.quote_id and tried_at >= midnight) then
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

  perform private.keep_place(reader);
  delete from private.quote_visits where checked_at < now() - interval '2 hours';
  proof := encode(sha256(uuid_send(gen_random_uuid()) || uuid_send(gen_random_uuid())), 'hex');
  insert into private.quote_visits (proof_hash, uid, quote_id)
  values (encode(sha256(convert_to(proof, 'utf8')), 'hex'), shown.uid, shown.quote_id);
  return private.visited_quote(shown, event) || jsonb_build_object('state', 'open', 'linkId', proof);
end $$;

-- Wrong answers to a signing link from one network; the link itself counts those of all.
create table private.wrong_signing_answers (
  link_id uuid not null references public.contract_signing_links on delete cascade,
  network_hash text not null,
  wrong_tries int not null default 1,
  locked_until timestamptz,
  primary key (link_id, network_hash)
);
update public.contract_signing_links set wrong_tries = 0, locked_until = null;

-- At first for a quarter of an hour, and each time for twice as long.
create function private.lock_after(wrong_tries int, most int) returns timestamptz
language sql stable set search_path = '' as $$
  select case when wrong_tries % most = 0
    then now() + interval '15 minutes' * power(2, least(wrong_tries / most - 1, 10)) end
$$;

-- Answers {state}, and the contract only where it is "open" or "signed". Each fifth wrong answer locks the link for its
-- network, and each 25th for all from which nobody has opened it. Whoever only looks gives no answers and counts as no try.
drop function public.sign_by_link, public.check_signing_link;
create function public.check_signing_link(
  link_token_hash text, postal_code text default null, link_password_hash text default null, network_hash text default ''
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  link public.contract_signing_links;
  own private.wrong_signing_answers;
  reader text;
  known_code text;
begin
  -- Of many guesses sent at once each waits for the one before it.
  select * into link from public.contract_signing_links where token_hash = link_token_hash for update;
  if link.id is null then return '{"state": "missing"}'; end if;
  if link.ended is not null then return jsonb_build_object('state', link.ended); end if;
  if link.expires_at <= now() and link.signature is null then return '{"state": "expired"}'; end if;
  reader := concat_ws(' ', 'signing link', link.id, check_signing_link.network_hash);
  select * into own from private.wrong_signing_answers as wrong
  where link_id = link.id and wrong.network_hash = check_signing_link.network_hash;
  if private.is_known_place(reader) then link.locked_until := null; end if;
  link.locked_until := greatest(link.locked_until, own.locked_until);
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
    perform private.keep_place(reader);
    delete from private.wrong_signing_answers as wrong
    where link_id = link.id and wrong.network_hash = check_signing_link.network_hash;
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
  update public.contract_signing_links
  set wrong_tries = wrong_tries + 1, locked_until = coalesce(private.lock_after(wrong_tries + 1, 25), locked_until)
  where id = link.id;
  insert into private.wrong_signing_answers as wrong (link_id, network_hash)
  values (link.id, check_signing_link.network_hash)
  on conflict on constraint wrong_signing_answers_pkey do update
  set wrong_tries = wrong.wrong_tries + 1, locked_until = private.lock_after(wrong.wrong_tries + 1, 5)
  returning locked_until into link.locked_until;
  if link.locked_until is null then return '{"state": "wrong"}'; end if;
  return jsonb_build_object('state', 'locked', 'seconds', ceil(extract(epoch from link.locked_until - now())));
end $$;

-- Takes the one signature of a link. Its time and what it stands for come from here, not from the signer's device.
create function public.sign_by_link(
  link_token_hash text, postal_code text, link_password_hash text, signer_email text, signer_signature jsonb,
  network_hash text default ''
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  checked jsonb := public.check_signing_link(link_token_hash, coalesce(postal_code, ''), link_password_hash,
    network_hash);
  signed jsonb;
begin
  if checked ->> 'state' <> 'open' then return checked; end if;
  update public.contract_signing_links
  set signature = signer_signature || jsonb_build_object('contentHash', content_hash,
    'signedAt', to_char(now() at time zone 'utc', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'))
  where token_hash = link_token_hash and email = lower(trim(signer_email))
  returning signature into signed;
  if signed is null then return '{"state": "other_address"}'; end if;
  return jsonb_build_object('state', 'open', 'signature', signed);
end $$;

revoke execute on function private.keep_place, private.is_known_place, private.lock_after, public.check_signing_link,
  public.sign_by_link from public;
grant execute on function public.check_signing_link, public.sign_by_link to service_role;

-- What a quote showed, and its answer, may name its customer for ten years after its own. Then it goes with the papers:
-- whoever forgets the customer removes those.
create function private.is_forgotten_quote(owner uuid, quote text, day timestamptz) returns boolean
language sql stable security definer set search_path = '' as $$
  select extract(year from day at time zone 'Europe/Berlin') + 10 < extract(year from private.berlin_day()) and not exists (
    select from storage.objects where bucket_id = 'quote-papers' and starts_with(name, owner || '/' || quote || '/'))
$$;
revoke execute on function private.is_forgotten_quote from public;

create or replace function public.remove_leftovers() returns void
language sql security definer set search_path = '' as $$
  delete from private.tries where times[cardinality(times)] < now() - interval '1 day';
  delete from private.wrong_quote_codes where tried_at < now() - interval '2 days';
  delete from private.quote_visits where checked_at < now() - interval '2 hours';
  delete from private.known_places where seen_at < now() - interval '180 days';
  delete from public.quote_acceptance_events where private.is_forgotten_quote(uid, quote_id, answered_at);
  delete from public.public_quotes where private.is_forgotten_quote(uid, quote_id, published_at)
    and (uid, quote_id) not in (select uid, quote_id from public.quote_acceptance_events);
  delete from private.news where created_at < now() - interval '1 day';
  delete from private.accessories_checkouts where expires_at < now() - interval '14 days';
  delete from private.mails where created_at < now() - interval '30 days';
  delete from auth.users where email_confirmed_at is null and created_at < now() - interval '30 days';
  delete from private.notification_mails where created_at < now() - interval '60 days';
  delete from public.offshoot_events where created_at < now() - interval '90 days';
  delete from private.last_snapshots where ended_at < now() - interval '180 days';
  delete from public.crash_reports where received_at < now() - interval '1 year';
  delete from public.bug_reports where created_at < now() - interval '1 year';
$$;
