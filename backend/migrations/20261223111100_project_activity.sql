-- Who did what in a shared project. Rows without a project are a person's own trail.
create table public.project_activity_log (
  id uuid primary key default gen_random_uuid(),
  project_id text references public.projects on delete cascade,
  actor_uid uuid not null default auth.uid() references auth.users on delete cascade,
  actor_name text check (length(actor_name) <= 500),
  action text not null check (length(action) between 1 and 100),
  target_type text check (length(target_type) <= 100),
  target_id text check (length(target_id) <= 500),
  target_label text check (length(target_label) <= 1000),
  details jsonb check (octet_length(details::text) <= 50000),
  created_at timestamptz not null default clock_timestamp()
);
create index on public.project_activity_log (project_id, created_at desc, id desc);
create index on public.project_activity_log (actor_uid);
call private.register_table('project_activity_log', owner_column => 'actor_uid');

grant select, insert (project_id, action, target_type, target_id, target_label, details)
  on public.project_activity_log to authenticated;
create policy "members read, and everybody their own trail" on public.project_activity_log for select to authenticated
  using (project_id in (select private.my_projects()) or (project_id is null and actor_uid = (select auth.uid())));
create policy "members write" on public.project_activity_log for insert to authenticated
  with check (actor_uid = (select auth.uid()) and (project_id is null or project_id in (select private.my_projects()))
    and (select private.has_consented('cloud_sync')));
alter publication supabase_realtime add table public.project_activity_log;

create function private.name_of(person uuid) returns text
language sql stable security definer set search_path = '' as $$
  select left(coalesce(nullif(display_name, ''), email), 500) from public.profiles where id = person
$$;
revoke execute on function private.name_of from public;

-- Nobody writes under another name.
create function private.name_actor() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.actor_name := private.name_of(new.actor_uid);
  return new;
end $$;
create trigger name_actor before insert on public.project_activity_log
  for each row execute function private.name_actor();

-- Members come and go on the server alone, so it notes that itself. With its project a member goes unnoted.
create function private.note_member_activity() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  member public.project_members := case when tg_op = 'DELETE' then old else new end;
begin
  if auth.uid() is null or member.role = 'owner' or (tg_op = 'UPDATE' and old.role = new.role) then
    return null;
  end if;
  insert into public.project_activity_log (project_id, actor_uid, action, target_type, target_id, target_label, details)
  select project_id, auth.uid(),
    case tg_op when 'INSERT' then 'member_add' when 'DELETE' then 'member_remove' else 'role_change' end,
    'member', member.uid::text, private.name_of(member.uid),
    case tg_op when 'INSERT' then jsonb_build_object('role', member.role)
      when 'UPDATE' then jsonb_build_object('from', old.role, 'to', new.role) end
  from public.projects where project_id = member.project_id
    and exists (select from auth.users where id = auth.uid()); -- not while their account goes
  return null;
end $$;
create trigger note_activity after insert or update or delete on public.project_members
  for each row execute function private.note_member_activity();

create function public.remove_old_activity() returns void
language sql security definer set search_path = '' as $$
  delete from public.project_activity_log where created_at < now() - interval '90 days'
$$;
revoke execute on function public.remove_old_activity from public;
grant execute on function public.remove_old_activity to service_role;
