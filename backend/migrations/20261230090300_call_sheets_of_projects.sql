-- A published call sheet lies in the folder of whoever published it. Everybody who edits its project renews it under the
-- address that the crew has, and takes it down, also once that person has left. Which project that is, they say themselves.
create table private.call_sheets (
  path text primary key,
  project_id text not null,
  published_by uuid not null references auth.users on delete cascade
);
create index on private.call_sheets (project_id);
create index on private.call_sheets (published_by);

create function public.note_call_sheet(sheet text, project text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() or split_part(sheet, '/', 1) <> auth.uid()::text or greatest(length(sheet), length(project)) > 500 then
    perform private.refuse(403, 'not_published_by_you', 'Only whoever published a call sheet says what project it belongs to.');
  end if;
  insert into private.call_sheets values (sheet, project, auth.uid())
  on conflict (path) do update set project_id = excluded.project_id;
end $$;
revoke execute on function public.note_call_sheet from public;
grant execute on function public.note_call_sheet to authenticated;

create function private.my_call_sheets() returns setof text
language sql stable security definer set search_path = '' as $$
  select path from private.call_sheets where project_id in (select private.my_projects_to_edit())
$$;
revoke execute on function private.my_call_sheets from public;
grant execute on function private.my_call_sheets to authenticated;

create policy "call sheets of projects that I edit" on storage.objects to authenticated
  using (bucket_id = 'call-sheets' and name in (select private.my_call_sheets()))
  with check (bucket_id = 'call-sheets' and name in (select private.my_call_sheets()));

-- Links that are out already. A project names a sheet only where its publisher has planned it: others could name any.
insert into private.call_sheets
select distinct on (sheet.path) sheet.path, sheet.project_id, publisher.id
from (
  select project_id, published ->> 'folder' as folder,
    concat(published ->> 'folder', '/', published ->> 'fileName', '.pdf') as path
  from (
    select project_id, data from public.project_snapshots
    union all
    select entity_id, data from public.sync_entities where type = 'projects' and not deleted
  ) as project, jsonb_path_query(data, '$.callSheets[*].published ? (@.type() == "object")') as published
) as sheet
join auth.users as publisher on publisher.id::text = sheet.folder
where exists (select from storage.objects where bucket_id = 'call-sheets' and name = sheet.path)
  and (publisher.id in (select uid from public.project_members where project_id = sheet.project_id)
    or publisher.id in (select actor_uid from public.project_activity_log where project_id = sheet.project_id)
    or publisher.id in (select uid from public.sync_entities where type = 'projects' and entity_id = sheet.project_id));
