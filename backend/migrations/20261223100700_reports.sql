-- Reports of crashes, also from people without an account. Only the server reads them.
create table public.crash_reports (
  id uuid primary key default gen_random_uuid(),
  received_at timestamptz not null default now(),
  error_name text not null check (length(error_name) <= 200),
  error_message text check (length(error_message) <= 2000),
  error_stack text check (length(error_stack) <= 10000),
  component_stack text check (length(component_stack) <= 10000),
  app_version text check (length(app_version) <= 100),
  url text check (length(url) <= 2000),
  user_agent text check (length(user_agent) <= 1000),
  "timestamp" timestamptz,
  recent_reports jsonb check (pg_column_size(recent_reports) <= 500000),
  user_note text check (length(user_note) <= 2000)
);
call private.register_table('crash_reports', anybody_may => '{insert}');
grant insert (error_name, error_message, error_stack, component_stack, app_version, url, user_agent, "timestamp",
  recent_reports, user_note) on public.crash_reports to anon, authenticated;
create policy "anybody reports" on public.crash_reports for insert to anon, authenticated with check (true);

-- How long batteries really lasted, for the maintainers of the catalogue to look at.
create table public.runtime_feedback (
  id uuid primary key default gen_random_uuid(),
  created_at timestamptz not null default now(),
  status text not null default 'pending' check (status in ('pending', 'accepted', 'declined')),
  "userId" uuid not null references auth.users on delete cascade,
  "displayName" text check (length("displayName") <= 200),
  "setupKey" text not null check (length("setupKey") <= 2000),
  camera text check (length(camera) <= 200),
  fields jsonb not null check (pg_column_size(fields) <= 10000)
);
create unique index one_pending_feedback on public.runtime_feedback ("userId", md5("setupKey")) where status = 'pending';
call private.register_table('runtime_feedback', owner_column => 'userId');
grant select, insert ("userId", "displayName", "setupKey", camera, fields) on public.runtime_feedback to authenticated;
create policy "own feedback" on public.runtime_feedback to authenticated
  using ("userId" = (select auth.uid())) with check ("userId" = (select auth.uid()));

create function private.refuse_second_feedback() returns trigger
language plpgsql set search_path = '' as $$
begin
  if exists (
    select from public.runtime_feedback as known
    where known."userId" = new."userId" and known."setupKey" = new."setupKey" and known.status = 'pending'
  ) then
    perform private.refuse(409, 'DUPLICATE_PENDING', 'Your earlier feedback on this setup is still being looked at.');
  end if;
  return new;
end $$;
create trigger refuse_second before insert on public.runtime_feedback
  for each row execute function private.refuse_second_feedback();
