-- A person's list of what they did begins with the newest.
create index on public.project_activity_log (actor_uid, created_at desc, id desc);
drop index public.project_activity_log_actor_uid_idx;

-- It has all projects at once, also those that somebody has left: these without their names. What assistants did has no
-- project, and stands beside their keys. A page goes on below the entry "p_before", which was written at "p_to".
create function public.get_user_activity_across_projects(
  p_uid uuid, p_limit int default 50, p_offset int default 0, p_action_types text[] default null,
  p_project_ids text[] default null, p_from timestamptz default null, p_to timestamptz default null,
  p_before uuid default null
) returns table (
  id uuid, project_id text, project_name text, actor_uid uuid, actor_name text, action text, target_type text,
  target_id text, target_label text, details jsonb, created_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.may_act() or p_uid is distinct from auth.uid() then
    perform private.refuse(403, 'not_own_activity', 'People read their own activity alone.');
  end if;
  return query
    select entry.id, entry.project_id, project.project_name, entry.actor_uid, entry.actor_name, entry.action,
      entry.target_type, entry.target_id, entry.target_label, entry.details, entry.created_at
    from public.project_activity_log as entry
    left join public.projects as project
      on project.project_id = entry.project_id and project.project_id in (select private.my_projects())
    where entry.actor_uid = auth.uid() and entry.project_id is not null and not starts_with(entry.action, 'debug_')
      and (p_action_types is null or entry.action = any (p_action_types))
      and (p_project_ids is null or entry.project_id = any (p_project_ids))
      and (p_from is null or entry.created_at >= p_from)
      and (p_to is null or entry.created_at < p_to or (entry.created_at = p_to and entry.id < p_before))
    order by entry.created_at desc, entry.id desc
    limit least(greatest(p_limit, 1), 500) offset greatest(p_offset, 0);
end $$;
comment on function public.get_user_activity_across_projects is
  'What the caller did in all shared projects, the newest first';
revoke execute on function public.get_user_activity_across_projects from public;
grant execute on function public.get_user_activity_across_projects to authenticated;
