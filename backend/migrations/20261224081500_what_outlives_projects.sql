-- Papers that somebody keeps for a project are theirs alone. A copy of the project may bear its id, by a backup that was
-- passed on: whoever shared that copy first would have passed for the owner of them all. What members share lies in the
-- bucket "project-assets".
drop policy "members read project documents" on storage.objects;
drop policy "editors remove project documents" on storage.objects;

-- What two people have agreed on binds both, whatever becomes of the project: it stays until one of their accounts goes.
alter table public.project_time_costs drop constraint project_time_costs_project_id_fkey;
alter table public.contracts drop constraint contracts_project_id_fkey;

create function private.drop_open_contracts() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.contracts where project_id = old.project_id
    and signature_producer is null and signature_contractor is null and analog_file is null;
  return null;
end $$;
revoke execute on function private.drop_open_contracts from public;
create trigger drop_open_contracts after delete on public.projects
  for each row execute function private.drop_open_contracts();
