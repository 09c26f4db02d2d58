-- Who closes a link to note an answer by hand may find that the customer was first. That answer stands, and the customer
-- keeps its paper, unless the quote was cancelled.
create or replace function public.withdraw_quote_link(p_quote_id text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.hold_numbers();
  if not private.is_quote_cancelled(auth.uid(), p_quote_id) and exists (
    select from public.quote_acceptance_events where uid = auth.uid() and quote_id = p_quote_id
  ) then
    return;
  end if;
  update private.quote_links set is_withdrawn = true where uid = auth.uid() and quote_id = p_quote_id;
  update public.public_quotes set quote = '{}', withdrawn_at = now()
  where uid = auth.uid() and quote_id = p_quote_id and withdrawn_at is null;
end $$;
