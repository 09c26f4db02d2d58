-- What is agreed with those who supply gear stands with the money of a project, which not all members see. Devices with an
-- older version still write it into what all of them receive: from there it goes to the budget.

-- Also what connections show only to some people: the prices of their sets.
create function private.names_rates(value jsonb) returns boolean
language sql immutable strict set search_path = '' as $$
  select value @? '$.** ? (exists (@.customRate)
    || (@._fromOwnedGear == false && exists (@.keyvalue() ? (@.key starts with "_gearSetPricePer"))))'
$$;

create function private.without_rates(value jsonb) returns jsonb
language plpgsql immutable strict set search_path = '' as $$
begin
  if not private.names_rates(value) then
    return value;
  elsif jsonb_typeof(value) = 'array' then
    return (select jsonb_agg(private.without_rates(entry) order by place)
      from jsonb_array_elements(value) with ordinality as list (entry, place));
  end if;
  value := value - 'customRate';
  if value @> '{"_fromOwnedGear": false}' then
    value := value - '{_gearSetPricePerDay, _gearSetPricePerWeek, _gearSetPricePerMonth}'::text[];
  end if;
  return (select coalesce(jsonb_object_agg(key, case when jsonb_typeof(part) in ('array', 'object')
      then private.without_rates(part) else part end), '{}')
    from jsonb_each(value) as field (key, part));
end $$;

-- The same by field and row, as the budget has it. Old data has texts for numbers.
create function private.rates_of(project jsonb) returns jsonb
language sql immutable set search_path = '' as $$
  with item as (
    select item from jsonb_path_query(jsonb_build_array(project -> 'categories', project -> 'temporaryGear'),
      '$[*][*].items[*] ? (@.type() == "object")') as item
  ), paid as (
    select item as row from item where item @> '{"_fromOwnedGear": false}'
    union all
    select supplier from item, jsonb_path_query(item, '$.providerAssignments[*] ? (@.type() == "object")') as supplier
  ), rate as (
    select field, jsonb_object_agg(row ->> 'id', replace(row ->> field, ',', '.')::numeric) as by_row
    from paid, unnest('{customRate, _gearSetPricePerDay, _gearSetPricePerWeek, _gearSetPricePerMonth}'::text[]) as field
    where row ->> 'id' is not null and row ->> field ~ '^-?\d+([.,]\d+)?$'
    group by field
  )
  select coalesce(jsonb_object_agg(field, by_row), '{}') from rate
$$;

-- Puts rates into the budget. What stands there stays, unless these are newer.
create function private.keep_rates(project text, rates jsonb, are_newer boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  known jsonb;
  united jsonb;
begin
  perform from public.projects where project_id = project for no key update;
  select budget.data -> 'rates' into known from public.project_budget_snapshots as budget where project_id = project;
  known := coalesce(known, '{}');
  select known || coalesce(jsonb_object_agg(field, case when are_newer
    then coalesce(known -> field, '{}') || by_row else by_row || coalesce(known -> field, '{}') end), '{}')
  into united from jsonb_each(rates) as rate (field, by_row);
  if united = known then return; end if;
  insert into public.project_budget_snapshots as budget (project_id, data, hash, version, schema_version)
  select project, jsonb_build_object('rates', united), gen_random_uuid(),
    (extract(epoch from clock_timestamp()) * 1000)::bigint, schema_version
  from public.project_snapshots where project_id = project
  on conflict (project_id) do update set
    data = budget.data || excluded.data, hash = excluded.hash, version = budget.version + 1,
    updated_at = clock_timestamp();
  insert into public.project_changes (project_id, of_budget, version)
  select project_id, true, version from public.project_budget_snapshots where project_id = project;
end $$;

create function private.separate_rates(project text, are_newer boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  whole jsonb;
begin
  -- As whoever writes a snapshot does; but people who join at the same time all hold the key of this row.
  perform from public.projects where project_id = project for no key update;
  select data into whole from public.project_snapshots where project_id = project;
  if private.names_rates(whole) then
    update public.project_snapshots set data = private.without_rates(whole) where project_id = project;
    perform private.keep_rates(project, private.rates_of(whole), are_newer);
  end if;
end $$;

create function private.has_colleagues(project text) returns boolean
language sql stable security definer set search_path = '' as $$
  select count(*) > 1 from public.project_members where project_id = project
$$;

-- The old procedure keeps its name, by which it calls its own arguments.
alter function public.update_project_snapshot set schema private;
revoke execute on function private.update_project_snapshot from authenticated;
create function public.update_project_snapshot(
  project text, budget boolean, base_version bigint, difference jsonb, data jsonb, hash text, schema_version integer,
  device_id text, own_rev bigint default null
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  has_rates boolean := not budget and private.names_rates(coalesce(difference, data));
  -- A row that was moved brings the rate that its device knows, which may be an old one.
  are_newer boolean := difference @? '$.**.customRate.now' and project in (select private.my_projects_with_budget());
  base jsonb;
  answer jsonb;
begin
  if has_rates and difference is not null and project in (select private.my_projects_to_edit()) then
    perform from public.projects where project_id = project for update;
    perform private.separate_rates(project, false); -- what the first version has left there
    select snapshot.data into base from public.project_snapshots as snapshot
    where snapshot.project_id = project and snapshot.version = base_version;
    if found then
      -- All members would receive the difference as it is. Without one they fetch the whole.
      data := private.apply_difference(base, difference);
      difference := null;
    end if;
  end if;
  answer := private.update_project_snapshot(
    project, budget, base_version, difference, data, hash, schema_version, device_id, own_rev);
  -- A device that begins to share sends the project first and then its budget, which must not be there yet. So the rates
  -- of a first version stay in it until somebody joins.
  if has_rates and answer ? 'version' and (base_version is not null or private.has_colleagues(project)) then
    perform private.separate_rates(project, are_newer);
  end if;
  return answer;
end $$;

-- Saved versions travel as rows of their own.
create function private.keep_rates_out_of_versions() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.has_colleagues(new.project_id) then
    new.data := private.without_rates(new.data);
  end if;
  return new;
end $$;
create trigger keep_rates_out before insert or update on public.sync_entities
  for each row when (new.type = 'projectVersions') execute function private.keep_rates_out_of_versions();

create function private.separate_rates_before_others_read() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.separate_rates(new.project_id, false);
  update public.sync_entities set data = data
  where uid = private.owner_of(new.project_id) and type = 'projectVersions' and project_id = new.project_id
    and private.names_rates(data);
  return null;
end $$;
create trigger separate_rates after insert on public.project_members
  for each row when (new.role <> 'owner') execute function private.separate_rates_before_others_read();

-- Whoever takes a quote may not see the budget, and yet it has to know what the gear costs.
create or replace function public.agree_gear_request(request_id uuid, expected_version int) returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{requester}', '{quoted}');
begin
  update public.gear_requests set status = 'confirmed' where id = request.id returning * into request;
  perform private.keep_rates(request.project_id, jsonb_build_object('customRate', jsonb_object_agg(
    supplier ->> 'id', item.final_daily_rate * coalesce(
      jsonb_path_query_first(supplier, '$.quantity ? (@.type() == "number")'),
      jsonb_path_query_first(row, '$.quantity ? (@.type() == "number")'), '1')::numeric
    order by item.owned_gear_id is not distinct from supplier ->> 'ownedGearItemId')), true)
  from public.project_snapshots as snapshot
  cross join jsonb_path_query(jsonb_build_array(snapshot.data -> 'categories', snapshot.data -> 'temporaryGear'),
    '$[*][*].items[*]') as row
  cross join jsonb_path_query(row, '$.providerAssignments[*] ? (@.id != null)') as supplier
  join public.gear_request_items as item on item.request_id = request.id and item.item_status <> 'declined'
    and (item.owned_gear_id = supplier ->> 'ownedGearItemId'
      or item.device_library_item_id = supplier ->> 'deviceLibraryItemId')
  where snapshot.project_id = request.project_id and snapshot.project_id in (select private.my_projects_to_edit())
    and supplier ->> '_sharedFromUserId' = request.owner_user_id::text and item.final_daily_rate is not null
  having count(*) > 0;
  perform private.tell_of_gear_request(request, request.owner_user_id, 'confirmed');
  return request;
end $$;

revoke execute on function private.names_rates, private.without_rates, private.rates_of, private.keep_rates,
  private.separate_rates, private.has_colleagues, private.keep_rates_out_of_versions,
  private.separate_rates_before_others_read, public.update_project_snapshot from public;
grant execute on function public.update_project_snapshot to authenticated;

-- Projects that are shared already. Their devices fetch them anew.
do $$
declare
  shared text;
begin
  for shared in select project_id from public.project_snapshots where private.names_rates(data) loop
    perform private.separate_rates(shared, false);
    update public.project_snapshots set version = version + 1, hash = gen_random_uuid() where project_id = shared;
    insert into public.project_changes (project_id, version)
    select project_id, version from public.project_snapshots where project_id = shared;
  end loop;
end $$;
update public.project_changes set difference = null where not of_budget and private.names_rates(difference);
update public.sync_entities set data = data
where type = 'projectVersions' and private.names_rates(data) and private.has_colleagues(project_id);
