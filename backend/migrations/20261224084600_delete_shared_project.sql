-- The owner deletes a shared project for good: its snapshots and their own record of it go together. One after the other,
-- their other devices would take the project for one whose sharing has ended, and bring it back.
create function public.delete_shared_project(project text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() or not exists (
    select from public.projects where project_id = project and owner_uid = auth.uid()) then
    perform private.refuse(403, 'not_the_owner', 'Only the owner of a project deletes it.');
  end if;
  delete from public.projects where project_id = project;
  update public.sync_entities set data = null, hash = 'null', deleted = true
  where uid = auth.uid() and type = 'projects' and entity_id = project and not deleted;
end $$;
revoke execute on function public.delete_shared_project from public;
grant execute on function public.delete_shared_project to authenticated;
