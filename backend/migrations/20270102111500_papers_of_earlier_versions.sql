-- Pages with an earlier version may stay open for weeks, and go on publishing call sheets and sending reports.

-- They don't say what project a sheet belongs to. A shared project that names the sheet does (`private.keep_named_sheets`).
drop policy "own call sheets" on storage.objects;
create policy "own call sheets" on storage.objects to authenticated
  using (bucket_id = 'call-sheets' and (storage.foldername(name))[1] = (select auth.uid())::text
    and not private.is_sheet_of_others(name))
  with check (bucket_id = 'call-sheets' and (storage.foldername(name))[1] = (select auth.uid())::text
    and not private.is_sheet_of_others(name));
drop function private.is_noted_sheet;

-- They put a report below the id of its production. Whoever had the link of an older report knows that id, and could make a
-- production of their own with it: so it has to be the sender's alone.
create function private.is_own_production(production text) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(bool_and(uid = auth.uid() and not deleted), false) from public.sync_entities
  where type = 'dataProjects' and entity_id = production
$$;
revoke execute on function private.is_own_production from public;
grant execute on function private.is_own_production to authenticated;
create policy "send reports from earlier versions" on storage.objects for insert to authenticated
  with check (
    bucket_id = 'shooting-reports' and owner_id = (select auth.uid())::text
    and private.is_own_production((storage.foldername(name))[1])
  );
