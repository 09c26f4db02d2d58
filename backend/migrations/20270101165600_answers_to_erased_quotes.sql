-- An answer belongs to the quote that the customer read. Whoever takes back the consent to sync erases the public copy of
-- a quote, but not its answer: put before the customer again, the quote has to say the same.
create function private.hash_quote(quote jsonb) returns text
language sql immutable set search_path = '' as $$
  select encode(sha256(convert_to(quote::text, 'utf8')), 'hex')
$$;

alter table public.quote_acceptance_events add column shown_hash text;
update public.quote_acceptance_events as event set shown_hash = private.hash_quote(shown.quote)
from public.public_quotes as shown where (shown.uid, shown.quote_id) = (event.uid, event.quote_id);

create function private.note_shown_quote() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.shown_hash := (
    select private.hash_quote(quote) from public.public_quotes where uid = new.uid and quote_id = new.quote_id);
  return new;
end $$;
create trigger note_shown_quote before insert on public.quote_acceptance_events
  for each row execute function private.note_shown_quote();

create function private.keep_answered_quote() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- A copy that still stands stays as it is. Answers whose copy was erased before now know no more than its first hash.
  if not exists (select from public.public_quotes where uid = new.uid and quote_id = new.quote_id) and exists (
    select from public.quote_acceptance_events as event
    where event.uid = new.uid and event.quote_id = new.quote_id
      and not coalesce(event.shown_hash = private.hash_quote(new.quote), event.content_hash = new.content_hash)
  ) then
    perform private.refuse(409, 'answered', 'The customer has answered another version of this quote.');
  end if;
  return new;
end $$;
create trigger keep_answered_quote before insert on public.public_quotes
  for each row execute function private.keep_answered_quote();

revoke execute on function private.hash_quote, private.note_shown_quote, private.keep_answered_quote from public;
