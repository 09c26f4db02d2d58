-- Projects that several people plan. One row each for those that have anything of theirs on the server besides their
-- owner's records: a snapshot, members, or files. What a project holds stands in its snapshots.

-- A project keeps its first owner, also after sharing has ended: whoever registered its id anew could read its files.
create table private.project_owners (
  project_id text primary key,
  owner_uid uuid not null references auth.users on delete cascade
);

create table public.projects (
  project_id text primary key check (length(project_id) between 1 and 200),
  project_name text not null default '' check (length(project_name) <= 500),
  owner_uid uuid not null references auth.users on delete cascade,
  archived boolean not null default false,
  version bigint not null default 1,
  baseline_version bigint,
  hash text,
  updated_at timestamptz not null default now(),
  updated_by_uid uuid references auth.users on delete set null,
  updated_by_device_id text,
  schema_version integer not null default 1
);
call private.register_table('projects', owner_column => 'owner_uid');

create table public.project_members (
  project_id text not null references public.projects on delete cascade,
  uid uuid not null references auth.users on delete cascade,
  role text not null default 'viewer' check (role in ('owner', 'editor', 'viewer')),
  can_view_budget boolean not null default false,
  can_view_all_contracts boolean not null default false,
  added_at timestamptz not null default now(),
  primary key (project_id, uid)
);
create index on public.project_members (uid);
call private.register_table('project_members', owner_column => 'uid');

-- What policies ask. They skip the policies of the member list itself, which would ask them again without end.
create function private.my_projects() returns setof text
language sql stable security definer set search_path = '' as $$
  select project_id from public.project_members where uid = auth.uid()
$$;
create function private.my_projects_to_edit() returns setof text
language sql stable security definer set search_path = '' as $$
  select project_id from public.project_members where uid = auth.uid() and role in ('owner', 'editor')
$$;
create function private.my_projects_with_budget() returns setof text
language sql stable security definer set search_path = '' as $$
  select project_id from public.project_members where uid = auth.uid() and (role = 'owner' or can_view_budget)
$$;
create function private.my_own_projects() returns setof text
language sql stable security definer set search_path = '' as $$
  select project_id from public.projects where owner_uid = auth.uid()
$$;
revoke execute on function private.my_projects, private.my_projects_to_edit, private.my_projects_with_budget,
  private.my_own_projects from public;
grant execute on function private.my_projects, private.my_projects_to_edit, private.my_projects_with_budget,
  private.my_own_projects to anon, authenticated;

create function private.keep_project_owner() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' then
    if (new.project_id, new.owner_uid) is distinct from (old.project_id, old.owner_uid) then
      perform private.refuse(403, 'owner_is_fixed', 'A project keeps its owner.');
    end if;
    return new;
  end if;
  insert into private.project_owners values (new.project_id, new.owner_uid) on conflict do nothing;
  if new.owner_uid <> (select owner_uid from private.project_owners where project_id = new.project_id) then
    perform private.refuse(403, 'project_taken', 'This project belongs to somebody else.');
  end if;
  return new;
end $$;
create trigger keep_owner before insert or update on public.projects
  for each row execute function private.keep_project_owner();

create function private.add_project_owner() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.project_members (project_id, uid, role, can_view_budget, can_view_all_contracts)
  values (new.project_id, new.owner_uid, 'owner', true, true);
  return null;
end $$;
create trigger add_owner after insert on public.projects
  for each row execute function private.add_project_owner();

-- Whoever follows the project hears of every change among its members.
create function private.note_members_changed() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.projects set updated_at = clock_timestamp()
  where project_id = coalesce(new.project_id, old.project_id);
  return null;
end $$;
create trigger note_changed after insert or update or delete on public.project_members
  for each row execute function private.note_members_changed();

grant select, insert (project_id, project_name, owner_uid), update (project_name, archived), delete
  on public.projects to authenticated;
create policy "members read" on public.projects for select to authenticated
  using (owner_uid = (select auth.uid()) or project_id in (select private.my_projects()));
create policy "owners register" on public.projects for insert to authenticated
  with check (owner_uid = (select auth.uid()));
create policy "owners change" on public.projects for update to authenticated
  using (owner_uid = (select auth.uid())) with check (owner_uid = (select auth.uid()));
create policy "owners end sharing" on public.projects for delete to authenticated
  using (owner_uid = (select auth.uid()));

-- People become members by accepting an invitation, and in no other way.
grant select, update (role, can_view_budget, can_view_all_contracts), delete on public.project_members to authenticated;
create policy "members read" on public.project_members for select to authenticated
  using (project_id in (select private.my_projects()));
create policy "owners change others" on public.project_members for update to authenticated
  using (role <> 'owner' and project_id in (select private.my_own_projects()))
  with check (role <> 'owner' and project_id in (select private.my_own_projects()));
create policy "owners remove others, members leave" on public.project_members for delete to authenticated
  using (role <> 'owner' and (uid = (select auth.uid()) or project_id in (select private.my_own_projects())));

alter publication supabase_realtime add table public.projects, public.project_members;

-- Live channels of a project: who is there, where they point, what they are editing.
create policy "members meet" on realtime.messages to authenticated
  using (realtime.topic() like 'project:%' and substr(realtime.topic(), 9) in (select private.my_projects()))
  with check (realtime.topic() like 'project:%' and substr(realtime.topic(), 9) in (select private.my_projects()));

-- Files of a project, below its id.
insert into storage.buckets (id, name, file_size_limit)
values ('project-assets', 'project-assets', 100 * 1024 * 1024);
create policy "members read project files" on storage.objects for select to authenticated
  using (bucket_id = 'project-assets' and (storage.foldername(name))[1] in (select private.my_projects()));
create policy "editors add project files" on storage.objects for insert to authenticated
  with check (bucket_id = 'project-assets' and (storage.foldername(name))[1] in (select private.my_projects_to_edit()));
create policy "editors replace project files" on storage.objects for update to authenticated
  using (bucket_id = 'project-assets' and (storage.foldername(name))[1] in (select private.my_projects_to_edit()))
  with check (bucket_id = 'project-assets' and (storage.foldername(name))[1] in (select private.my_projects_to_edit()));
create policy "editors remove project files" on storage.objects for delete to authenticated
  using (bucket_id = 'project-assets' and (storage.foldername(name))[1] in (select private.my_projects_to_edit()));
