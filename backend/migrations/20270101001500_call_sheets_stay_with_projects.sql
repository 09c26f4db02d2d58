-- A call sheet that was published in a shared project is changed and taken down by whoever edits that project: its
-- publisher, in whose folder it lies, may have left since. Projects that nobody shares aren't in `public.projects`, and
-- their sheets stay their owner's.

-- Whether the publisher edited a shared project then: somebody else could register the id of their own project.
alter table private.call_sheets add column is_shared boolean not null default false;
update private.call_sheets as sheet set is_shared = true
from public.projects as project
where project.project_id = sheet.project_id and project.owner_uid <> sheet.published_by;

create or replace function public.note_call_sheet(sheet text, project text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() or split_part(sheet, '/', 1) <> auth.uid()::text or greatest(length(sheet), length(project)) > 500 then
    perform private.refuse(403, 'not_published_by_you', 'Only whoever published a call sheet says what project it belongs to.');
  end if;
  insert into private.call_sheets as known (path, project_id, published_by, is_shared)
  values (sheet, project, auth.uid(), project in (select private.my_projects_to_edit()))
  on conflict (path) do update set project_id = excluded.project_id, is_shared = excluded.is_shared
  -- It stays where it is: the file is refused then, which every device can tell.
  where not (known.is_shared and known.project_id in (select project_id from public.projects));
end $$;

create function private.is_sheet_of_others(sheet text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from private.call_sheets join public.projects using (project_id)
    where path = sheet and is_shared and project_id not in (select private.my_projects_to_edit()))
$$;
revoke execute on function private.is_sheet_of_others from public;
grant execute on function private.is_sheet_of_others to authenticated;

drop policy "own call sheets" on storage.objects;
create policy "own call sheets" on storage.objects to authenticated
  using (bucket_id = 'call-sheets' and (storage.foldername(name))[1] = (select auth.uid())::text
    and not private.is_sheet_of_others(name))
  with check (bucket_id = 'call-sheets' and (storage.foldername(name))[1] = (select auth.uid())::text
    and not private.is_sheet_of_others(name));

-- The crew keeps the address of a sheet that was taken down: whoever edits the project can put it back, and nobody else
-- puts another there.
create or replace function private.forget_call_sheet() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.call_sheets
  where path = old.name and project_id not in (select project_id from public.projects);
  return null;
end $$;
create function private.forget_call_sheets_of_project() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.call_sheets
  where project_id = old.project_id
    and path not in (select name from storage.objects where bucket_id = 'call-sheets');
  return null;
end $$;
revoke execute on function private.forget_call_sheets_of_project from public;
create trigger forget_call_sheets after delete on public.projects
  for each row execute function private.forget_call_sheets_of_project();
