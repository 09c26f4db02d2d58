-- Whoever has accepted a quote goes on reading for 30 days what they accepted, also when its seller has cancelled it since.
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
  is_cancelled boolean;
begin
  select * into link from private.quote_links where token_hash = link_token_hash;
  if link.uid is null then return '{"state": "missing"}'; end if;
  -- Of many guesses sent at once each waits for the one before it.
  select * into shown from public.public_quotes where uid = link.uid and quote_id = link.quote_id for update;
  select * into event from public.quote_acceptance_events where uid = link.uid and quote_id = link.quote_id;
  is_cancelled := private.is_quote_cancelled(link.uid, link.quote_id);
  if link.is_withdrawn or shown.withdrawn_at is not null
    or is_cancelled and event.answer is distinct from 'accepted' then
    return jsonb_build_object('state', 'withdrawn', 'replacedBy', shown.replaced_by);
  elsif (case when event.id is null then private.is_quote_over(shown)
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
  return private.visited_quote(shown, event) || jsonb_build_object('state', 'open', 'linkId', proof, 'isCancelled', is_cancelled);
end $$;
