-- What an assistant has taken away that has no trash, such as a row of a gear list: its person may want it back.
create table public.assistant_removals (
  user_id uuid not null default auth.uid() references auth.users on delete cascade,
  kind text not null check (length(kind) between 1 and 100),
  record_id text not null check (length(record_id) <= 500),
  data jsonb not null check (octet_length(data::text) <= 1000000),
  removed_at timestamptz not null default clock_timestamp(),
  primary key (user_id, kind, record_id)
);
call private.register_table('assistant_removals', owner_column => 'user_id');
grant select, insert, update on public.assistant_removals to authenticated;
create policy "own removals" on public.assistant_removals to authenticated
  using (user_id = (select auth.uid()))
  with check (user_id = (select auth.uid()) and (select private.has_consented('cloud_sync')));

-- They stay as long as the list of what assistants did.
create or replace function public.remove_old_activity() returns void
language sql security definer set search_path = '' as $$
  delete from public.project_activity_log where created_at < now() - interval '90 days';
  delete from public.project_edit_history where created_at < now() - interval '90 days';
  delete from public.assistant_removals where removed_at < now() - interval '90 days';
$$;

create function private.erase_assistant_removals() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.assistant_removals where user_id = (to_jsonb(new) ->> tg_argv[0])::uuid;
  return null;
end $$;
revoke execute on function private.erase_assistant_removals from public;
create trigger erase_assistant_removals after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.erase_assistant_removals('uid');
-- The server can read these, and from here on shall read nothing of the kind any more.
create trigger erase_assistant_removals after insert on public.encryption_keys
  for each row execute function private.erase_assistant_removals('user_id');
