-- A device whose person is no member of a project any more asks whether somebody has ended that, or whether the server was
-- put back to an older copy, which knows nothing yet of what the device has: then its work must not go. Fails without a full
-- session, as the list of projects does.
create function public.has_lost_project(project text, known_version bigint, known_hash text) returns boolean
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
    or not exists (select from private.project_owners where project_id = project);
end $$;
revoke execute on function public.has_lost_project from public;
grant execute on function public.has_lost_project to authenticated;
comment on function public.has_lost_project is
  'Whether the server was put back to a copy from before the version that a device has of a shared project';
