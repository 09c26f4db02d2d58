-- What was copied on set: one row for each session, and for each card in it. They stand apart from the other records so
-- that the server can follow a copy, and devices can watch it. Whatever was written last by the clock of its device stands.
create table public.transfer_sessions (
  owner_id uuid not null default auth.uid() references auth.users on delete cascade,
  id text not null check (length(id) <= 200),
  shooting_day_id text,
  project_id text,
  label text not null default '' check (length(label) <= 1000),
  session_form jsonb check (octet_length(session_form::text) <= 100000),
  drives jsonb not null default '[]' check (octet_length(drives::text) <= 100000),
  manual_complete jsonb check (octet_length(manual_complete::text) <= 1000),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  deleted_at timestamptz,
  -- When the server heard of it: devices ask for what is newer than they know.
  changed_at timestamptz not null default clock_timestamp(),
  -- Two people may have restored the same backup.
  primary key (owner_id, id)
);
create index on public.transfer_sessions (owner_id, changed_at);

create table public.offloads (
  owner_id uuid not null default auth.uid() references auth.users on delete cascade,
  id text not null check (length(id) <= 200),
  transfer_session_id text not null check (length(transfer_session_id) <= 200),
  kind text not null default 'camera',
  camera_letter text,
  card_label text not null default '' check (length(card_label) <= 1000),
  reel_number integer not null default 1,
  source_path text check (length(source_path) <= 10000),
  destination_paths jsonb not null default '[]' check (octet_length(destination_paths::text) <= 100000),
  status text not null default 'pending',
  bytes_copied bigint not null default 0,
  total_bytes bigint not null default 0,
  sdr_manifest_id text,
  started_at timestamptz,
  completed_at timestamptz,
  verification_issues jsonb not null default '[]' check (octet_length(verification_issues::text) <= 1000000),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  deleted_at timestamptz,
  changed_at timestamptz not null default clock_timestamp(),
  primary key (owner_id, id)
);
create index on public.offloads (owner_id, changed_at);
create index on public.offloads (owner_id, transfer_session_id);

create function private.keep_later_version() returns trigger
language plpgsql set search_path = '' as $$
begin
  if new.updated_at < old.updated_at then
    return null;
  end if;
  new.changed_at := clock_timestamp();
  return new;
end $$;

create function private.erase_copied_cards() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.transfer_sessions where owner_id = new.uid;
  delete from public.offloads where owner_id = new.uid;
  return null;
end $$;
create trigger erase_copied_cards after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.erase_copied_cards();

call private.register_table('transfer_sessions', owner_column => 'owner_id');
grant select, insert, update, delete on public.transfer_sessions to authenticated;
create policy "own sessions" on public.transfer_sessions to authenticated
  using (owner_id = (select auth.uid())) with check (owner_id = (select auth.uid()));
create trigger keep_later_version before update on public.transfer_sessions
  for each row execute function private.keep_later_version();
create trigger demand_consent before insert or update on public.transfer_sessions
  for each statement when (auth.uid() is not null) execute function private.demand_sync_consent();

call private.register_table('offloads', owner_column => 'owner_id');
grant select, insert, update, delete on public.offloads to authenticated;
create policy "own copies" on public.offloads to authenticated
  using (owner_id = (select auth.uid())) with check (owner_id = (select auth.uid()));
create trigger keep_later_version before update on public.offloads
  for each row execute function private.keep_later_version();
create trigger demand_consent before insert or update on public.offloads
  for each statement when (auth.uid() is not null) execute function private.demand_sync_consent();

alter publication supabase_realtime add table public.transfer_sessions, public.offloads;
