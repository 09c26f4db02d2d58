-- The last day of a quote ends at midnight where its seller is. Older versions don't say where: theirs ends in Berlin, as
-- it did. The zone is no part of the copy, whose hash says what a customer has answered.
alter table public.public_quotes add column time_zone text check (length(time_zone) <= 100);
create function private.is_quote_over(shown public.public_quotes) returns boolean
language plpgsql stable set search_path = '' as $$
begin
  return shown.last_day < (now() at time zone coalesce(shown.time_zone, 'Europe/Berlin'))::date;
exception when invalid_parameter_value then -- no zone that this database knows
  return shown.last_day < private.berlin_day();
end $$;
revoke execute on function private.is_quote_over from public;

-- The number of the quote that a customer got in place of this one.
alter table public.public_quotes add column replaced_by text check (length(replaced_by) <= 200);

-- Safe to repeat: what stands is kept, and the link opens it too.
drop function public.publish_quote;
create function public.publish_quote(
  p_quote_id text, p_quote jsonb, p_content_hash text, p_paper text, p_last_day date, p_token_hash text,
  p_time_zone text default null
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
  insert into public.public_quotes as known (uid, quote_id, quote, content_hash, paper, last_day, time_zone)
  values (me, p_quote_id, p_quote, p_content_hash, p_paper, p_last_day, p_time_zone)
  on conflict (uid, quote_id) do update
  set quote = excluded.quote, content_hash = excluded.content_hash, paper = excluded.paper, last_day = excluded.last_day,
    time_zone = excluded.time_zone, withdrawn_at = null, replaced_by = null, published_at = now()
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
comment on function public.publish_quote is
  'Puts a quote behind a link where its customer can answer; safe to repeat';
revoke execute on function public.publish_quote from public;
grant execute on function public.publish_quote to authenticated;

-- Its links never open again, and what they showed is gone. An answer that came first stands, with its paper.
drop function public.withdraw_quote_link;
create function public.withdraw_quote_link(p_quote_id text, p_replaced_by text default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.hold_numbers();
  if not private.is_quote_cancelled(auth.uid(), p_quote_id) and exists (
    select from public.quote_acceptance_events where uid = auth.uid() and quote_id = p_quote_id
  ) then
    return;
  end if;
  update private.quote_links set is_withdrawn = true where uid = auth.uid() and quote_id = p_quote_id;
  update public.public_quotes set quote = '{}', withdrawn_at = now(), replaced_by = p_replaced_by
  where uid = auth.uid() and quote_id = p_quote_id and withdrawn_at is null;
end $$;
comment on function public.withdraw_quote_link is
  'Closes a quote''s link, unless the customer has answered meanwhile; its page names the quote that replaces it';
revoke execute on function public.withdraw_quote_link from public;
grant execute on function public.withdraw_quote_link to authenticated;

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
  return private.visited_quote(shown, event) || jsonb_build_object('state', 'open', 'linkId', proof);
end $$;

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
  elsif private.is_quote_over(shown) then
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
