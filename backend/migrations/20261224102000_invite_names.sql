-- Whoever has given no name is known by their address: nobody should wonder who invites them.
create or replace function public.list_my_invites()
returns table (id uuid, project_id text, project_name text, invited_by_name text, role text, expires_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select invite.id, invite.project_id, project.project_name, private.name_of(invite.invited_by), invite.role,
    invite.expires_at
  from public.project_invites as invite
  join public.projects as project on project.project_id = invite.project_id
  where private.may_act() and invite.email = private.my_address() and invite.expires_at > now()
  order by invite.created_at desc
$$;
