-- What a shared project holds, as all its members have it. Money stands in a row of its own, which only those receive who
-- may see it.

create table public.project_snapshots (
  project_id text primary key references public.projects on delete cascade,
  data jsonb not null default '{}',
  hash text not null default '',
  version bigint not null default 1,
  updated_at timestamptz not null default now(),
  updated_by_uid uuid references auth.users on delete set null,
  updated_by_device_id text,
  schema_version integer not null default 1
);
call private.register_table('project_snapshots', owner_column => 'updated_by_uid');

create table public.project_budget_snapshots (like public.project_snapshots including defaults including constraints,
  primary key (project_id),
  foreign key (project_id) references public.projects on delete cascade,
  foreign key (updated_by_uid) references auth.users on delete set null);
call private.register_table('project_budget_snapshots', owner_column => 'updated_by_uid');

-- What led from one version to the next. Most are a few hundred characters, where the snapshot may have megabytes, so
-- these travel, and devices make the snapshot from what they have.
create table public.project_changes (
  project_id text not null references public.projects on delete cascade,
  of_budget boolean not null default false,
  version bigint not null default 1,
  -- Null where the snapshot was written whole.
  difference jsonb,
  updated_by_uid uuid references auth.users on delete set null,
  updated_by_device_id text,
  primary key (project_id, of_budget, version)
);
call private.register_table('project_changes', owner_column => 'updated_by_uid');
alter publication supabase_realtime add table public.project_changes;

-- All three are written by the procedure below alone.
grant select on public.project_snapshots, public.project_budget_snapshots, public.project_changes to authenticated;
create policy "members read" on public.project_snapshots for select to authenticated
  using (project_id in (select private.my_projects()));
create policy "those who may see it read" on public.project_budget_snapshots for select to authenticated
  using (project_id in (select private.my_projects_with_budget()));
create policy "members read" on public.project_changes for select to authenticated
  using (project_id in (select private.my_projects())
    and (not of_budget or project_id in (select private.my_projects_with_budget())));

-- The value that a difference leads to, null where it is gone. Lists of rows go by the ids of these, as on the devices.
create function private.apply_difference(value jsonb, difference jsonb) returns jsonb
language plpgsql immutable set search_path = '' as $$
declare
  changed record;
  part jsonb;
  rows jsonb;
  ids text[];
  neighbour int;
begin
  if not difference ?| '{within, placed}' then
    return difference -> 'now';
  end if;
  if jsonb_typeof(value) = 'array' or (value is null and difference ? 'placed') then
    select coalesce(jsonb_object_agg(row ->> 'id', row), '{}'), coalesce(array_agg(row ->> 'id' order by place), '{}')
    into rows, ids from jsonb_array_elements(value) with ordinality as entry (row, place);
    for changed in select * from jsonb_each(difference -> 'within') loop
      part := private.apply_difference(rows -> changed.key, changed.value);
      if part is null then
        rows := rows - changed.key;
        ids := array_remove(ids, changed.key);
      else
        if not rows ? changed.key then ids := ids || changed.key; end if;
        rows := rows || jsonb_build_object(changed.key, part);
      end if;
    end loop;
    if difference ? 'placed' then
      ids := array(select id from unnest(ids) with ordinality as entry (id, place)
        where not exists (select from jsonb_array_elements(difference -> 'placed') as moved where moved ->> 0 = id)
        order by place);
      for changed in select moved ->> 0 as id, moved ->> 1 as above
        from jsonb_array_elements(difference -> 'placed') with ordinality as entry (moved, place) order by place
      loop
        continue when not rows ? changed.id;
        neighbour := case when changed.above is null then 0
          else coalesce(array_position(ids, changed.above), cardinality(ids)) end;
        ids := ids[:neighbour] || changed.id || ids[neighbour + 1:];
      end loop;
    end if;
    return (select coalesce(jsonb_agg(rows -> id order by place), '[]')
      from unnest(ids) with ordinality as entry (id, place));
  end if;
  value := coalesce(value, '{}');
  for changed in select * from jsonb_each(difference -> 'within') loop
    part := private.apply_difference(value -> changed.key, changed.value);
    value := case when part is null then value - changed.key else value || jsonb_build_object(changed.key, part) end;
  end loop;
  return value;
end $$;
revoke execute on function private.apply_difference from public;

-- Saved versions are read by all members from now on, so those with prices in them go, as do old ones that the
-- project has dropped. A new one may be there before the project names it.
create function private.drop_unnamed_versions_of(project text, owner uuid, until timestamptz) returns void
language sql security definer set search_path = '' as $$
  delete from public.sync_entities as version
  where version.uid = owner and version.type = 'projectVersions' and version.project_id = project
    and version.updated_at < until and not exists (
      select from public.project_snapshots as snapshot where snapshot.project_id = project
        and snapshot.data -> 'versionHistory' @> jsonb_build_array(jsonb_build_object('snapshotRow', version.entity_id)))
$$;
revoke execute on function private.drop_unnamed_versions_of from public;

-- Writes a snapshot over the version that it builds on, and over no other. Answers {version}, or {current} with the
-- version that stands there instead: 0 when there is none. With the first one the owner's record gives way to the
-- snapshot; `own_rev` says which version of the record that builds on, and {current: -1} that it is not the last.
create function public.update_project_snapshot(
  project text, budget boolean, base_version bigint, difference jsonb, data jsonb, hash text, schema_version integer,
  device_id text, own_rev bigint default null
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  snapshots constant text := case when budget then 'project_budget_snapshots' else 'project_snapshots' end;
  owner uuid;
  stored record;
  next_version bigint;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  elsif not exists (select from private.my_projects_to_edit() as id where id = project)
    or (budget and not exists (select from private.my_projects_with_budget() as id where id = project)) then
    perform private.refuse(403, 'not_an_editor', 'Only the editors of this project change it.');
  elsif not private.has_consented('cloud_sync') then
    raise exception 'consent_required' using errcode = '42501';
  elsif octet_length(coalesce(difference, data)::text) > 20 * 1024 * 1024 then
    raise exception 'Project too large' using errcode = '54000';
  end if;
  -- From here on nobody else writes this project.
  select owner_uid into owner from public.projects where project_id = project for update;
  execute format('select version, hash, schema_version from public.%I where project_id = $1', snapshots)
    into stored using project;
  if stored.hash = update_project_snapshot.hash then
    return jsonb_build_object('version', stored.version); -- the answer to this very change was lost
  elsif stored.version is distinct from base_version then
    return jsonb_build_object('current', coalesce(stored.version, 0));
  elsif stored.version is null and not budget and (owner <> auth.uid() or exists (
    select from public.sync_entities where uid = owner and type = 'projects' and entity_id = project and not deleted
      and rev is distinct from own_rev)) then
    return jsonb_build_object('current', -1);
  elsif stored.schema_version > update_project_snapshot.schema_version then
    perform private.refuse(409, 'newer_version', 'A newer version of the application has written this project.');
  end if;
  -- Devices still know numbers of a time before sharing ended and began again, so none may come twice.
  next_version := coalesce(stored.version + 1, (extract(epoch from clock_timestamp()) * 1000)::bigint);
  execute format('insert into public.%1$I as old values ($1, coalesce($2, ''{}''), $3, $4, clock_timestamp(), auth.uid(), $5, $6)
    on conflict (project_id) do update set
      data = coalesce($2, private.apply_difference(old.data, $7)), hash = excluded.hash, version = excluded.version,
      updated_at = excluded.updated_at, updated_by_uid = excluded.updated_by_uid,
      updated_by_device_id = excluded.updated_by_device_id, schema_version = excluded.schema_version', snapshots)
    using project, update_project_snapshot.data, update_project_snapshot.hash, next_version, device_id,
      update_project_snapshot.schema_version, difference;
  insert into public.project_changes values (project, budget, next_version,
    case when data is null then difference end, auth.uid(), device_id);
  delete from public.project_changes
  where project_id = project and of_budget = budget and version <= next_version - 100;
  if not budget then
    update public.projects set
      version = next_version, hash = update_project_snapshot.hash, updated_at = clock_timestamp(),
      updated_by_uid = auth.uid(), updated_by_device_id = device_id,
      schema_version = update_project_snapshot.schema_version,
      project_name = left(coalesce((select snapshot.data ->> 'name' from public.project_snapshots as snapshot
        where project_id = project), ''), 500)
    where project_id = project;
    if data is not null or difference -> 'within' ? 'versionHistory' then
      perform private.drop_unnamed_versions_of(
        project, owner, case when stored.version is null then 'infinity' else now() - interval '1 day' end);
    end if;
  end if;
  return jsonb_build_object('version', next_version);
end $$;

-- While a project is shared, its snapshot alone counts: a device of the owner that has not heard of it yet must not
-- write beside it.
create function private.keep_record_of_shared_project() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (select from public.project_snapshots where project_id = new.entity_id)
    and exists (select from public.projects where project_id = new.entity_id and owner_uid = new.uid) then
    return null;
  end if;
  return new;
end $$;
create trigger keep_shared_project before insert or update on public.sync_entities
  for each row when (new.type = 'projects') execute function private.keep_record_of_shared_project();

-- A snapshot as `data`, or, for devices that have one of the last versions, as `changes` that lead from there to it.
-- Null when there is none that the caller may read.
create function public.get_project_snapshot(project text, budget boolean, known_version bigint default null)
returns jsonb
language plpgsql stable set search_path = '' as $$
declare
  answer jsonb;
  changes jsonb;
  snapshots constant text := case when budget then 'project_budget_snapshots' else 'project_snapshots' end;
begin
  execute format('select to_jsonb(row) from (select hash, version, updated_at, updated_by_uid, updated_by_device_id,
    schema_version from public.%I where project_id = $1) as row', snapshots) into answer using project;
  if answer is null or (answer -> 'version')::bigint = known_version then
    return answer;
  end if;
  select jsonb_agg(difference order by version) into changes from public.project_changes
  where project_id = project and of_budget = budget and version > known_version
  having count(difference) = (answer -> 'version')::bigint - known_version;
  if changes is not null then
    return answer || jsonb_build_object('changes', changes);
  end if;
  execute format('select $1 || jsonb_build_object(''data'', data) from public.%I where project_id = $2', snapshots)
    into answer using answer, project;
  return answer;
end $$;

-- Every project that the caller shares, with what they may do there. Fails without a full session: an empty answer
-- would read as "removed from everything".
create function public.list_shared_projects()
returns table (project_id text, project_name text, owner_uid uuid, role text, can_view_budget boolean,
  can_view_all_contracts boolean, version bigint, budget_version bigint)
language plpgsql stable set search_path = '' as $$
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  return query
    select project.project_id, project.project_name, project.owner_uid, member.role,
      member.role = 'owner' or member.can_view_budget, member.role = 'owner' or member.can_view_all_contracts,
      snapshot.version, budget.version
    from public.project_members as member
    join public.projects as project on project.project_id = member.project_id
    left join public.project_snapshots as snapshot on snapshot.project_id = member.project_id
    left join public.project_budget_snapshots as budget on budget.project_id = member.project_id
    where member.uid = auth.uid()
      -- Files alone don't make a project a shared one.
      and (snapshot.version is not null or exists (
        select from public.project_members as other
        where other.project_id = member.project_id and other.uid <> member.uid));
end $$;

revoke execute on function public.update_project_snapshot, public.get_project_snapshot, public.list_shared_projects
  from public;
grant execute on function public.update_project_snapshot, public.get_project_snapshot, public.list_shared_projects
  to authenticated;
