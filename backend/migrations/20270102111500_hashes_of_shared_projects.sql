-- A device compares the list with what it has, and asks only for projects that have changed. The number alone doesn't tell:
-- after a restored backup the same one may stand for something else.
drop function public.list_shared_projects();
create function public.list_shared_projects()
returns table (project_id text, project_name text, owner_uid uuid, role text, can_view_budget boolean,
  can_view_all_contracts boolean, version bigint, budget_version bigint, ends_at timestamptz, hash text, budget_hash text)
language plpgsql stable set search_path = '' as $$
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  return query
    select project.project_id, project.project_name, project.owner_uid, member.role,
      member.role = 'owner' or member.can_view_budget, member.role = 'owner' or member.can_view_all_contracts,
      snapshot.version, budget.version, member.ends_at, snapshot.hash, budget.hash
    from public.project_members as member
    join public.projects as project on project.project_id = member.project_id
    left join public.project_snapshots as snapshot on snapshot.project_id = member.project_id
    left join public.project_budget_snapshots as budget on budget.project_id = member.project_id
    where member.uid = auth.uid()
      -- Files alone don't make a project a shared one.
      and (snapshot.version is not null or exists (
        select from public.project_members as other
        where other.project_id = member.project_id and other.uid <> member.uid));
end $$;
revoke execute on function public.list_shared_projects from public;
grant execute on function public.list_shared_projects to authenticated;
