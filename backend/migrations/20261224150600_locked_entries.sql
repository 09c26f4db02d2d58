-- What was locked in the books stays as it is. A device that changes or deletes it gets it back.
-- What a withdrawn consent or a deleted account erases goes by other rights.
create function private.keep_locked_entries() returns trigger
language plpgsql set search_path = '' as $$
begin
  if tg_op = 'DELETE' then
    raise exception 'A locked entry stays' using errcode = '42501';
  end if;
  if new.deleted or (new.data, new.uid, new.type, new.entity_id)
    is distinct from (old.data, old.uid, old.type, old.entity_id) then
    return old; -- with a new revision, so that every device reads it again
  end if;
  return new;
end $$;
create trigger keep_locked_entries before update or delete on public.sync_entities
  for each row when (
    current_user = 'authenticated' and not old.deleted and (
      (old.type = 'journalEntries' and old.data ->> 'festgeschrieben' = 'true')
      or (old.type = 'fiscalYears' and old.data ->> 'closedAt' is not null)
    )
  )
  execute function private.keep_locked_entries();
revoke execute on function private.keep_locked_entries from public;
