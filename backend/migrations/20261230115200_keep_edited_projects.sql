-- The owner's device may have been away when it deleted a shared project for good. `known` names what it had last: the
-- versions of the project and of its budget, and of each record beside them. What was edited since is in nobody's bin, so
-- the project stays, and the answer is false. Earlier versions of the application don't say what they know.
drop function public.delete_shared_project(text);
create function public.delete_shared_project(project text, known jsonb default null) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  perform from public.projects where project_id = project and owner_uid = auth.uid() for update;
  if not found or not private.may_act() then
    perform private.refuse(403, 'not_the_owner', 'Only the owner of a project deletes it.');
  end if;
  perform private.next_rev(auth.uid()); -- from here on nobody else writes the records beside it
  if known is not null and (
    (known ->> 'project')::bigint is distinct from
      (select version from public.project_snapshots where project_id = project)
    or (known ->> 'budget')::bigint is distinct from
      (select version from public.project_budget_snapshots where project_id = project)
    or exists (
      select from public.sync_entities as part
      where uid = auth.uid() and project_id = project and not deleted
        and type <> 'projectVersions' and private.is_shared_type(type)
        and (known -> 'parts' ->> (type || '::' || entity_id))::bigint is distinct from rev)
  ) then
    return false;
  end if;
  delete from public.projects where project_id = project;
  update public.sync_entities set data = null, hash = 'null', deleted = true
  where uid = auth.uid() and type = 'projects' and entity_id = project and not deleted;
  return true;
end $$;
revoke execute on function public.delete_shared_project from public;
grant execute on function public.delete_shared_project to authenticated;
