-- Cash entries are kept like those of the journal. Own notes and the receipt stay free, as in the application.
create function private.keep_locked_cash_entries() returns trigger
language plpgsql set search_path = '' as $$
declare
  free constant text[] := array['userNotes', 'attachmentBlobKey', 'attachmentMimeType', 'updatedAt'];
begin
  if tg_op = 'DELETE' then
    raise exception 'A locked entry stays' using errcode = '42501';
  end if;
  if new.deleted or (new.data - free, new.uid, new.type, new.entity_id)
    is distinct from (old.data - free, old.uid, old.type, old.entity_id) then
    return old; -- with a new revision, so that every device reads it again
  end if;
  return new;
end $$;
create trigger keep_locked_cash_entries before update or delete on public.sync_entities
  for each row when (
    current_user = 'authenticated' and not old.deleted and old.type = 'cashBookEntries'
    and (old.data ->> 'immutableSince' is not null or old.data ->> 'festgeschrieben' = 'true')
  )
  execute function private.keep_locked_cash_entries();
revoke execute on function private.keep_locked_cash_entries from public;
