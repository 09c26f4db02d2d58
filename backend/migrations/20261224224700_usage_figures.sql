-- What people use of the application, for those who run it: from records that sync and that the server can read.
create index on public.sync_entities (type, updated_at)
  where type in ('projects', 'deviceLibrary', 'autoGearGlobalRules') and not deleted;

create function private.rows_of(list jsonb) returns setof jsonb
language sql immutable set search_path = ''
as $$ select jsonb_array_elements(case jsonb_typeof(list) when 'array' then list else '[]' end) $$;

-- The last ones that somebody changed: to look into all of them would hold up everybody else.
create function private.sample_records(kind text, since timestamptz, until timestamptz)
returns table (owner uuid, data jsonb, changed_at timestamptz)
language sql stable set search_path = '' as $$
  select uid, data, updated_at from public.sync_entities
  where type = kind and type in ('projects', 'deviceLibrary', 'autoGearGlobalRules') and not deleted
    and updated_at >= since and updated_at < until
  order by updated_at desc limit 1000
$$;

-- Figures alone, never who somebody is: a name appears only if five accounts have it.
create function public.get_admin_usage_analytics(start_date timestamptz default null, end_date timestamptz default null)
returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  since constant timestamptz := coalesce(start_date, '-infinity');
  until constant timestamptz := coalesce(end_date, 'infinity');
begin
  perform private.demand_admin();
  return (
    with plans as materialized (
      select * from private.sample_records('projects', since, until)
      union all
      (select owner_uid, data, snapshot.updated_at
      from public.project_snapshots as snapshot join public.projects using (project_id)
      where snapshot.updated_at >= since and snapshot.updated_at < until
      order by snapshot.updated_at desc limit 1000)
      order by changed_at desc limit 1000
    ), rules as (
      select owner, rule from private.sample_records('autoGearGlobalRules', since, until),
        private.rows_of(data -> 'rules') as rule
      union all
      select owner, rule from plans, private.rows_of(data -> 'autoGearRules') as rule
    ), named as materialized (
      select 'device' as kind, owner, trim(device ->> 'name') as name, coalesce(trim(device ->> 'brand'), '') as brand
      from private.sample_records('deviceLibrary', since, until), private.rows_of(data -> 'items') as device
      where device ->> 'isStock' is distinct from 'true'
      union all
      select 'camera', owner, trim(package ->> 'camera'), ''
      from plans, private.rows_of(data #> '{settings, cameraPackages}') as package
      union all
      -- Everybody has those that the application brings along.
      select 'rule', owner, trim(rule ->> 'name'), '' from rules
      where rule ->> 'id' not like 'factory-%' and rule ->> 'enabled' is distinct from 'false'
    ), ranked as (
      select kind, min(name) as name, min(brand) as brand, count(*) as count,
        row_number() over (partition by kind order by count(*) desc, min(name)) as place
      from named where name <> '' group by kind, lower(name), lower(brand) having count(distinct owner) >= 5
    ), project_count as (
      select (select count(*) from public.sync_entities
          where type = 'projects' and not deleted and updated_at >= since and updated_at < until)
        + (select count(*) from public.project_snapshots where updated_at >= since and updated_at < until) as count
    ), shared as (
      select count(*) - 1 as others from public.project_members
      join public.project_snapshots as snapshot using (project_id)
      where snapshot.updated_at >= since and snapshot.updated_at < until
      group by project_id having count(*) > 1
    )
    select jsonb_build_object(
      'adoption', jsonb_build_object(
        -- Each account numbers its changes: the highest number has the time of the last one.
        'activeUsers', (select count(*) from private.sync_counters as counter where (
          select updated_at from public.sync_entities where uid = counter.uid order by rev desc limit 1
        ) between since and until),
        'totalProjects', (select count from project_count)),
      'customDevices', (
        select coalesce(jsonb_agg(jsonb_build_object('name', name, 'brand', brand, 'count', count) order by place), '[]')
        from ranked where kind = 'device' and place <= 20),
      'autoGearRules', (
        select coalesce(jsonb_agg(jsonb_build_object('triggerName', name, 'count', count) order by place), '[]')
        from ranked where kind = 'rule' and place <= 20),
      'cameraPackages', (
        select coalesce(jsonb_agg(jsonb_build_object('parentDeviceName', name, 'count', count) order by place), '[]')
        from ranked where kind = 'camera' and place <= 20),
      'collaboration', (
        select jsonb_build_object('sharedProjects', count(*), 'avgCollaborators', coalesce(round(avg(others), 1), 0))
        from shared),
      'entities', (
        select jsonb_build_object('project', (select count from project_count))
          || coalesce(jsonb_object_agg(kind, count), '{}')
        from (select kind, count(*) from named where name <> '' group by kind) as counted)
    )
  );
end $$;
revoke execute on function private.rows_of, private.sample_records, public.get_admin_usage_analytics from public;
grant execute on function public.get_admin_usage_analytics to authenticated;
