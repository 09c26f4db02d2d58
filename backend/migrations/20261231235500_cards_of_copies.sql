-- A copy belongs to its card, whatever that is called later: labels are corrected, and move on to the next card.
alter table public.offloads add column card_id text check (length(card_id) <= 200);

create function private.keep_card_of_copy() returns trigger
language plpgsql set search_path = '' as $$
declare
  card constant text := coalesce(old.card_id, new.card_id);
begin
  -- Whoever finds out which card it is may not have heard yet how far the copy has come.
  if old.card_id is null and new.card_id is not null and new.updated_at < old.updated_at then
    new := old;
  end if;
  new.card_id := card;
  return new;
end $$;
-- By its name it runs before keep_later_version, which refuses what is older.
create trigger keep_card_of_copy before update on public.offloads
  for each row execute function private.keep_card_of_copy();
