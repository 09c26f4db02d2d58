-- Who is asked to join a project. Only the person with that confirmed address can accept; knowing the id proves nothing.
create table public.project_invites (
  id uuid primary key default gen_random_uuid(),
  project_id text not null references public.projects on delete cascade,
  email text not null check (length(email) between 3 and 320 and email = lower(trim(email))),
  role text not null default 'editor' check (role in ('editor', 'viewer')),
  can_view_budget boolean not null default false,
  invited_by uuid not null default auth.uid() references auth.users on delete cascade,
  created_at timestamptz not null default now(),
  expires_at timestamptz not null default now() + interval '7 days',
  unique (project_id, email)
);
call private.register_table('project_invites', owner_column => 'invited_by');

-- Asking again begins the days anew, whatever the device says.
create function private.date_invite() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.created_at := now();
  new.expires_at := now() + interval '7 days';
  return new;
end $$;
create trigger date_invite before insert or update on public.project_invites
  for each row execute function private.date_invite();

create function private.my_address() returns text
language sql stable security definer set search_path = '' as $$
  select lower(email) from auth.users where id = auth.uid() and email_confirmed_at is not null
$$;
revoke execute on function private.my_address from public;
grant execute on function private.my_address to authenticated;

grant select, insert (project_id, email, role, can_view_budget), update (project_id, email, role, can_view_budget), delete
  on public.project_invites to authenticated;
create policy "owners invite" on public.project_invites to authenticated
  using (invited_by = (select auth.uid()) and project_id in (select private.my_own_projects()))
  with check (invited_by = (select auth.uid()) and project_id in (select private.my_own_projects()));
create policy "the invited read" on public.project_invites for select to authenticated
  using (email = (select private.my_address()));
alter publication supabase_realtime add table public.project_invites;

create function public.list_my_invites()
returns table (id uuid, project_id text, project_name text, invited_by_name text, role text, expires_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select invite.id, invite.project_id, project.project_name, profile.display_name, invite.role, invite.expires_at
  from public.project_invites as invite
  join public.projects as project on project.project_id = invite.project_id
  left join public.profiles as profile on profile.id = invite.invited_by
  where private.may_act() and invite.email = private.my_address() and invite.expires_at > now()
  order by invite.created_at desc
$$;

-- Answers the id of the project that the caller has joined.
create function public.accept_invite(invite_id uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare
  invite public.project_invites;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  elsif not private.has_consented('cloud_sync') then
    raise exception 'consent_required' using errcode = '42501';
  end if;
  delete from public.project_invites
  where id = invite_id and email = private.my_address() and expires_at > now() returning * into invite;
  if invite.id is null then
    perform private.refuse(403, 'no_such_invite', 'This invitation is for another address, or has ended.');
  end if;
  insert into public.project_members (project_id, uid, role, can_view_budget)
  values (invite.project_id, auth.uid(), invite.role, invite.can_view_budget)
  on conflict do nothing; -- Already a member: their role stays as it is.
  return invite.project_id;
end $$;

create function public.decline_invite(invite_id uuid) returns void
language sql security definer set search_path = '' as $$
  delete from public.project_invites
  where private.may_act() and id = invite_id and email = private.my_address()
$$;

-- Names and addresses of those who share a project with the caller: people see whom they work with.
create function public.list_project_people(project text)
returns table (uid uuid, role text, can_view_budget boolean, can_view_all_contracts boolean, added_at timestamptz,
  display_name text, email text, photo_url text)
language sql stable security definer set search_path = '' as $$
  select member.uid, member.role, member.role = 'owner' or member.can_view_budget,
    member.role = 'owner' or member.can_view_all_contracts, member.added_at,
    profile.display_name, profile.email, profile.photo_url
  from public.project_members as member left join public.profiles as profile on profile.id = member.uid
  where private.may_act() and member.project_id = project and project in (select private.my_projects())
  order by member.role <> 'owner', member.added_at
$$;

create function private.withdraw_invites() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.project_invites where invited_by = new.uid;
  return null;
end $$;
create trigger withdraw_invites after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.withdraw_invites();

revoke execute on function public.list_my_invites, public.accept_invite, public.decline_invite, public.list_project_people
  from public;
grant execute on function public.list_my_invites, public.accept_invite, public.decline_invite, public.list_project_people
  to authenticated;
