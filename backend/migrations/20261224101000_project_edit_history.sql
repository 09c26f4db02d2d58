-- What single fields of a shared project held before, and who changed them.
create table public.project_edit_history (
  id uuid primary key default gen_random_uuid(),
  project_id text not null references public.projects on delete cascade,
  actor_uid uuid not null default auth.uid() references auth.users on delete cascade,
  actor_name text check (length(actor_name) <= 500),
  action text not null check (length(action) between 1 and 100),
  field_path text not null default '' check (length(field_path) <= 1000),
  old_value text check (length(old_value) <= 20000),
  new_value text check (length(new_value) <= 20000),
  description text not null default '' check (length(description) <= 1000),
  created_at timestamptz not null default clock_timestamp()
);
create index on public.project_edit_history (project_id, field_path, created_at desc, id desc);
create index on public.project_edit_history (actor_uid);
call private.register_table('project_edit_history', owner_column => 'actor_uid');

grant select, insert (id, project_id, action, field_path, old_value, new_value, description)
  on public.project_edit_history to authenticated;
create policy "members read" on public.project_edit_history for select to authenticated
  using (project_id in (select private.my_projects()));
create policy "editors write" on public.project_edit_history for insert to authenticated
  with check (actor_uid = (select auth.uid()) and project_id in (select private.my_projects_to_edit())
    and (select private.has_consented('cloud_sync')));
create trigger name_actor before insert on public.project_edit_history
  for each row execute function private.name_actor();

-- Entries wait on the device while it has no network. Sent twice, they still stand once.
grant insert (id) on public.project_activity_log to authenticated;

create or replace function public.remove_old_activity() returns void
language sql security definer set search_path = '' as $$
  delete from public.project_activity_log where created_at < now() - interval '90 days';
  delete from public.project_edit_history where created_at < now() - interval '90 days';
$$;
