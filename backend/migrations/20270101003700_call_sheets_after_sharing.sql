-- "Stop sharing" ends a project's row in `public.projects`, while the project goes on: what a member has published for it
-- stays with its owner then, and nobody who has left puts another sheet where the crew looks. Whose project it is stands
-- in `private.project_owners`.

alter table private.call_sheets rename column is_shared to is_by_member;
update private.call_sheets as sheet set is_by_member = exists (
  select from private.project_owners as own where own.project_id = sheet.project_id and own.owner_uid <> sheet.published_by);
drop trigger forget_call_sheets on public.projects;

-- Whether the address of a sheet still belongs to its project: until that is deleted for good.
create function private.is_sheet_of_project(sheet private.call_sheets) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.project_members where project_id = sheet.project_id and uid <> sheet.published_by)
    or sheet.is_by_member and exists (
      select from private.project_owners as own where own.project_id = sheet.project_id and not exists (
        select from public.sync_entities
        where uid = own.owner_uid and type = 'projects' and entity_id = sheet.project_id and deleted))
$$;

create or replace function public.note_call_sheet(sheet text, project text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() or split_part(sheet, '/', 1) <> auth.uid()::text or greatest(length(sheet), length(project)) > 500 then
    perform private.refuse(403, 'not_published_by_you', 'Only whoever published a call sheet says what project it belongs to.');
  end if;
  insert into private.call_sheets as known (path, project_id, published_by, is_by_member)
  values (sheet, project, auth.uid(),
    project in (select private.my_projects_to_edit() except select private.my_own_projects()))
  on conflict (path) do update set project_id = excluded.project_id, is_by_member = excluded.is_by_member
  -- It stays with the project of others: the file is refused then, which every device can tell.
  where not (known.is_by_member and private.is_sheet_of_project(known));
end $$;

create or replace function private.is_sheet_of_others(sheet text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from private.call_sheets as known where path = sheet and is_by_member
      and project_id not in (select private.my_projects_to_edit()) and private.is_sheet_of_project(known))
$$;

-- Also by the owner, once sharing has ended.
create or replace function private.my_call_sheets() returns setof text
language sql stable security definer set search_path = '' as $$
  select path from private.call_sheets where project_id in (select private.my_projects_to_edit())
  union all
  select path from private.call_sheets join private.project_owners using (project_id)
  where is_by_member and owner_uid = auth.uid()
$$;

-- The crew keeps the address of a sheet that was taken down: while it belongs to its project, others can put it back there,
-- and nobody else puts another.
create or replace function private.forget_call_sheet() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.call_sheets as sheet where path = old.name and not private.is_sheet_of_project(sheet);
  return null;
end $$;
create or replace function private.forget_call_sheets_of_project() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.call_sheets as sheet
  where project_id = new.entity_id and not private.is_sheet_of_project(sheet)
    and path not in (select name from storage.objects where bucket_id = 'call-sheets');
  return null;
end $$;
create trigger forget_call_sheets after update of deleted on public.sync_entities
  for each row when (new.type = 'projects' and new.deleted and not old.deleted)
  execute function private.forget_call_sheets_of_project();
revoke execute on function private.is_sheet_of_project from public;
