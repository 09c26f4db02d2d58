-- What a project held when its sharing ended. Its owner's other devices may have been away: their edits rest on an older
-- snapshot, and would take back what came after it. Goes with the owner's record of the project.
create table private.last_snapshots (
  project_id text not null,
  of_budget boolean not null,
  owner_uid uuid not null references auth.users on delete cascade,
  snapshot jsonb not null,
  ended_at timestamptz not null default now(),
  primary key (project_id, of_budget)
);
create index on private.last_snapshots (owner_uid);

create function private.keep_last_snapshots() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- Not where the whole account goes, nor after a consent was withdrawn.
  if exists (select from auth.users where id = old.owner_uid) and private.has_consented('cloud_sync') then
    delete from private.last_snapshots where project_id = old.project_id or ended_at < now() - interval '180 days';
    insert into private.last_snapshots
    select old.project_id, false, old.owner_uid, to_jsonb(snapshot) - 'project_id'
    from public.project_snapshots as snapshot where project_id = old.project_id
    union all
    select old.project_id, true, old.owner_uid, to_jsonb(snapshot) - 'project_id'
    from public.project_budget_snapshots as snapshot where project_id = old.project_id;
  end if;
  return old;
end $$;
create trigger keep_last_snapshots before delete on public.projects
  for each row execute function private.keep_last_snapshots();

create function private.drop_last_snapshots() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.last_snapshots where owner_uid = new.uid and project_id = new.entity_id;
  return null;
end $$;
create trigger drop_last_snapshots after insert or update on public.sync_entities
  for each row when (new.type = 'projects' and new.deleted) execute function private.drop_last_snapshots();

create function private.erase_last_snapshots() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.last_snapshots where owner_uid = new.uid;
  return null;
end $$;
create trigger erase_last_snapshots after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.erase_last_snapshots();

-- For the owner alone, as `get_project_snapshot` answers the one of a project that is still shared.
create function public.get_last_snapshot(project text, budget boolean) returns jsonb
language sql stable security definer set search_path = '' as $$
  select snapshot from private.last_snapshots
  where private.may_act() and project_id = project and of_budget = budget and owner_uid = auth.uid()
$$;
revoke execute on function private.keep_last_snapshots, private.drop_last_snapshots, private.erase_last_snapshots,
  public.get_last_snapshot from public;
grant execute on function public.get_last_snapshot to authenticated;
