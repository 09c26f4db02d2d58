-- What waits for a person, the same on all their devices. The devices write it; `local_id` is the name that they know.
create table public.user_notifications (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  local_id text not null check (length(local_id) <= 500),
  notification_type text not null check (length(notification_type) <= 100),
  title text not null check (length(title) <= 1000),
  message text not null check (length(message) <= 10000),
  project_id text check (length(project_id) <= 200),
  project_name text check (length(project_name) <= 1000),
  sender_uid text check (length(sender_uid) <= 200),
  sender_name text check (length(sender_name) <= 1000),
  read boolean not null default false,
  read_at timestamptz,
  archived boolean not null default false,
  archived_at timestamptz,
  created_at timestamptz not null default now(),
  metadata jsonb not null default '{}' check (pg_column_size(metadata) <= 20000),
  device_id text check (length(device_id) <= 200),
  updated_at timestamptz not null default now(),
  unique (user_id, local_id)
);
call private.register_table('user_notifications', owner_column => 'user_id');
grant select, insert, update, delete on public.user_notifications to authenticated;
create policy "own notifications" on public.user_notifications to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

create function public.remove_old_notifications() returns void
language sql security definer set search_path = '' as $$
  delete from public.user_notifications
  where (notification_type = 'sync' and created_at < now() - interval '30 days')
    or ((read or archived) and created_at < now() - interval '180 days')
$$;
revoke execute on function public.remove_old_notifications from public;
grant execute on function public.remove_old_notifications to service_role;
