-- When an owner deletes their account, their shared projects go with it after 30 days. All members hear of it at once, by
-- mail and on their devices, and can keep a copy of their own until then.
alter table public.project_members add column ends_at timestamptz;

create function private.announce_end_of_projects(owner uuid, ends_at timestamptz) returns void
language plpgsql security definer set search_path = '' as $$
declare
  member record;
begin
  for member in
    select other.uid, project.project_id, project.project_name
    from public.projects as project join public.project_members as other on other.project_id = project.project_id
    where project.owner_uid = owner and other.uid <> owner
  loop
    perform private.mail_owner(member.uid, 'projectEnds', jsonb_build_object(
      'project', coalesce(nullif(member.project_name, ''), '…'), 'id', member.project_id,
      'date', to_char($2, 'FMMonth FMDD, YYYY'), 'datum', to_char($2, 'DD.MM.YYYY')));
    update public.project_members as known set ends_at = $2
    where known.project_id = member.project_id and known.uid = member.uid;
  end loop;
end $$;
revoke execute on function private.announce_end_of_projects from public;

create or replace function public.delete_my_account() returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.demand_fresh_proof();
  insert into private.deletions (uid) values (auth.uid()) on conflict do nothing;
  perform private.mail_owner(auth.uid(), 'accountDeleted');
  perform private.announce_end_of_projects(auth.uid(), now() + interval '30 days');
  update auth.users set banned_until = 'infinity' where id = auth.uid();
  delete from auth.sessions where user_id = auth.uid();
end $$;

drop function public.list_shared_projects();
create function public.list_shared_projects()
returns table (project_id text, project_name text, owner_uid uuid, role text, can_view_budget boolean,
  can_view_all_contracts boolean, version bigint, budget_version bigint, ends_at timestamptz)
language plpgsql stable set search_path = '' as $$
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  return query
    select project.project_id, project.project_name, project.owner_uid, member.role,
      member.role = 'owner' or member.can_view_budget, member.role = 'owner' or member.can_view_all_contracts,
      snapshot.version, budget.version, member.ends_at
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

-- Accounts that are closed already.
select private.announce_end_of_projects(uid, asked_at + interval '30 days') from private.deletions;
