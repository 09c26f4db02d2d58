-- What members of a shared project write to each other. Their devices encrypt the text with a key that they make from the
-- project's seed, which stands here too: it keeps the text out of backups and lists, and not from whoever runs the server.
alter table public.projects add column chat_seed text check (chat_seed ~ '^[0-9a-f]{64}$');

-- Any member gives the project its seed, once: with another one nobody could read what was written before.
create function public.set_chat_seed(project text, seed text) returns void
language sql security definer set search_path = '' as $$
  update public.projects set chat_seed = seed
  where private.may_act() and project_id = project and chat_seed is null
    and project_id in (select private.my_projects())
$$;
revoke execute on function public.set_chat_seed from public;
grant execute on function public.set_chat_seed to authenticated;

create table public.project_messages (
  -- Made on the device, so that a message that is sent twice is there once.
  id uuid primary key,
  project_id text not null references public.projects on delete cascade,
  user_id uuid not null default auth.uid() references auth.users on delete cascade,
  content text not null check (length(content) between 1 and 40000),
  created_at timestamptz not null default clock_timestamp()
);
create index on public.project_messages (project_id, created_at desc, id desc);
create index on public.project_messages (user_id);
call private.register_table('project_messages', owner_column => 'user_id');

grant select, insert (id, project_id, content) on public.project_messages to authenticated;
create policy "members read" on public.project_messages for select to authenticated
  using (project_id in (select private.my_projects()));
create policy "members write" on public.project_messages for insert to authenticated
  with check (user_id = (select auth.uid()) and project_id in (select private.my_projects())
    and (select private.has_consented('cloud_sync')));
alter publication supabase_realtime add table public.project_messages;
