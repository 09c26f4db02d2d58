-- What somebody has written without a network arrives later: its "tomorrow" is the day after it was written.
alter table public.project_messages
  add column minutes_before int not null default 0 check (minutes_before between 0 and 10000000);
grant insert (minutes_before) on public.project_messages to authenticated;
alter table public.project_comments
  add column minutes_before int not null default 0 check (minutes_before between 0 and 10000000);
grant insert (minutes_before) on public.project_comments to authenticated;
