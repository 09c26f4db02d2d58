-- Two people who begin to write about one thing apart from each other, as without a network, are in one thread: whoever
-- answers means both, and both hear of it.
create function private.join_open_thread() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform pg_catalog.pg_advisory_xact_lock(pg_catalog.hashtextextended(concat('comments on ', new.project_id, new.place_id), 0));
  new.thread_id := (
    select id from public.project_comments
    where project_id = new.project_id and place_id = new.place_id and thread_id is null and not is_settled and id <> new.id
    order by created_at, id limit 1
  );
  return new;
end $$;
revoke execute on function private.join_open_thread from public;
create trigger join_open_thread before insert on public.project_comments
  for each row when (new.thread_id is null) execute function private.join_open_thread();
