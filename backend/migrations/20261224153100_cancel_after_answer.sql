-- A customer may accept while the seller cancels. Who doesn't know of the answer yet is told of it first: the customer
-- holds a signed paper.
drop function public.cancel_quote;
create function public.cancel_quote(
  p_original_id text, p_document_id text, p_seal text, p_knows_answer boolean default true
) returns public.document_numbers
language plpgsql security definer set search_path = '' as $$
declare
  original public.document_numbers;
  cancellation public.document_numbers;
  answered text;
begin
  perform private.hold_numbers();
  select * into original from public.document_numbers
  where uid = auth.uid() and document_id = p_original_id and kind = 'quote';
  select answer into answered from public.quote_acceptance_events
  where uid = auth.uid() and quote_id = p_original_id;
  if original.uid is null then
    raise exception 'Quote not found or not owned' using errcode = 'Q0001';
  elsif original.corrects is not null then
    raise exception 'Cannot Storno a draft / pending / Storno quote' using errcode = 'Q0003';
  elsif answered = 'declined' then
    raise exception 'Quote status does not permit a Storno transition (P0030)' using errcode = 'P0030';
  end if;
  select * into cancellation from public.document_numbers
  where uid = auth.uid() and corrects = p_original_id and kind = 'quote';
  if cancellation.uid is null then
    if answered = 'accepted' and not p_knows_answer then
      raise exception 'The customer has accepted meanwhile' using errcode = 'P0031';
    end if;
    return private.issue_number(original.company_id, 'quote', null,
      regexp_replace(original.number, '-?[0-9]{4}-[0-9]+$', ''), p_document_id, p_seal, p_original_id);
  elsif cancellation.document_id <> p_document_id then
    raise exception 'Quote already cancelled' using errcode = 'Q0002';
  end if;
  return cancellation;
end $$;
revoke execute on function public.cancel_quote from public;
grant execute on function public.cancel_quote to authenticated;
