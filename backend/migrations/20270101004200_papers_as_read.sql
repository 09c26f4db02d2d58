-- Whoever answers a quote has read the PDF that was there when they opened it. Another one in its place has to be opened
-- first: the link asks for the postal code again.
alter table private.quote_visits add column paper_version text;
update private.quote_visits as visit set paper_version = private.file_version('quote-papers', shown.paper)
from public.public_quotes as shown where (shown.uid, shown.quote_id) = (visit.uid, visit.quote_id);

create function private.note_read_paper() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.paper_version := (select private.file_version('quote-papers', paper)
    from public.public_quotes where uid = new.uid and quote_id = new.quote_id);
  return new;
end $$;
revoke execute on function private.note_read_paper from public;
create trigger note_read_paper before insert on private.quote_visits
  for each row execute function private.note_read_paper();

-- The quote of a link, for whoever has entered its postal code within two hours.
create or replace function public.read_visited_quote(link_token_hash text, proof text) returns jsonb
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
  select * into event from public.quote_acceptance_events where uid = shown.uid and quote_id = shown.quote_id;
  if shown.uid is null or event.id is null
    and visit.paper_version is distinct from private.file_version('quote-papers', shown.paper) then
    return null;
  end if;
  return private.visited_quote(shown, event) || jsonb_build_object('checkedAt', visit.checked_at);
end $$;
