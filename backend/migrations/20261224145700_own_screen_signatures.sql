-- Who signed on the seller's own screen agreed to the terms as well, and the seller was there: nobody has to tell them.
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
    terms_hash, address_hash, browser_hash, code_checked_at, signer_name, signature)
  values (p_uid, p_quote_id, given.answer, given.alternatives, given.options, given.decline_reason, given.content_hash,
    case given.answer when 'accepted' then coalesce(given.terms_hash, shown.quote #>> '{terms,hash}') end,
    given.address_hash, given.browser_hash, given.code_checked_at, given.signer_name, given.signature)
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
