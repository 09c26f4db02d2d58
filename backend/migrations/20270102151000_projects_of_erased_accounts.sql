-- A project that ended with the account of its owner reads as one that this server has never known. Devices of its members
-- would keep it, and wait for an invitation that nobody can send.
create table private.erased_projects (
  project_id text primary key
);

create function private.note_erased_project() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.erased_projects values (old.project_id) on conflict do nothing;
  return null;
end $$;
revoke execute on function private.note_erased_project from public;
create trigger note_erased_project after delete on private.project_owners
  for each row execute function private.note_erased_project();

create or replace function public.has_lost_project(project text, known_version bigint, known_hash text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  last_version bigint;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  select max(version) into last_version from (
    select version from public.project_snapshots where project_id = project
    union all
    select (snapshot ->> 'version')::bigint from private.last_snapshots where project_id = project and not of_budget
  ) as kept;
  if last_version is not null then
    return known_version > last_version or exists (
      select from public.project_changes
      where project_id = project and not of_budget and version = known_version and hash <> known_hash);
  end if;
  -- Whoever ends the sharing leaves a last snapshot, and whoever deletes the project takes it off the list.
  return exists (select from public.projects where project_id = project)
    or not exists (
      select from private.project_owners where project_id = project
      union all
      select from private.erased_projects where project_id = project);
end $$;
