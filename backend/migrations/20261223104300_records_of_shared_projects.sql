-- Records beside a shared project stay rows of its owner. Members read those of some kinds, and editors write them.
insert into private.sync_types values ('sharedProjectPlaces');

alter table private.sync_types add column is_shared boolean not null default false;
update private.sync_types set is_shared = true where type in ('projectVersions');

create function private.is_shared_type(name text) returns boolean
language sql stable security definer set search_path = '' as $$
  select is_shared from private.sync_types where type = name
$$;
create function private.owner_of(project text) returns uuid
language sql stable security definer set search_path = '' as $$
  select owner_uid from public.projects where project_id = project
$$;
revoke execute on function private.is_shared_type, private.owner_of from public;
grant execute on function private.is_shared_type, private.owner_of to anon, authenticated;

create policy "members read records of shared projects" on public.sync_entities for select to authenticated
  using (project_id in (select private.my_projects()) and private.is_shared_type(type)
    and uid = private.owner_of(project_id));
create policy "editors add records to shared projects" on public.sync_entities for insert to authenticated
  with check (project_id in (select private.my_projects_to_edit()) and private.is_shared_type(type)
    and uid = private.owner_of(project_id));
create policy "editors change records of shared projects" on public.sync_entities for update to authenticated
  using (project_id in (select private.my_projects_to_edit()) and private.is_shared_type(type)
    and uid = private.owner_of(project_id))
  with check (project_id in (select private.my_projects_to_edit()) and private.is_shared_type(type)
    and uid = private.owner_of(project_id));
