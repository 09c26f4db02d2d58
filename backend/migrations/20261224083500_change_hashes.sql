-- A server that was put back to an older copy goes on under numbers that devices know already, with other content. What
-- stood under each number tells them.
alter table public.project_changes add column hash text;

create function private.note_change_hash() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.of_budget then
    select hash into new.hash from public.project_budget_snapshots where project_id = new.project_id;
  else
    select hash into new.hash from public.project_snapshots where project_id = new.project_id;
  end if;
  return new;
end $$;
create trigger note_hash before insert on public.project_changes
  for each row execute function private.note_change_hash();
revoke execute on function private.note_change_hash from public;

-- As before, with the hash of the version that the device knows, as long as the server remembers it.
alter function public.get_project_snapshot rename to read_project_snapshot;
alter function public.read_project_snapshot set schema private;
create function public.get_project_snapshot(project text, budget boolean, known_version bigint default null)
returns jsonb
language sql stable set search_path = '' as $$
  select private.read_project_snapshot(project, budget, known_version) || jsonb_build_object('known_hash', (
    select hash from public.project_changes
    where project_id = project and of_budget = budget and version = known_version))
$$;
revoke execute on function public.get_project_snapshot from public;
grant execute on function public.get_project_snapshot to authenticated;
