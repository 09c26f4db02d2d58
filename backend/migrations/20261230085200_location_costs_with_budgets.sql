-- What locations cost stands with the money of a project, and so do the prices of sets that members own. As with insurance,
-- devices with an older version still write both into what all members receive: from there they go to the budget.

create or replace function private.names_rates(value jsonb) returns boolean
language sql immutable strict set search_path = '' as $$
  select value @? '$.** ? (exists (@.customRate)
    || exists (@.keyvalue() ? (@.key starts with "_gearSetPricePer"))
    || exists (@.insuranceSettings.** ? (@.ratePercent != null || @.estimatedValue != null))
    || exists (@.shootLocations.** ? (exists (@.keyvalue() ? (
      (@.key == "locationFee" || @.key == "deposit" || @.key == "insurance")
      && (@.value.type() == "object" || @.value like_regex "."))))))'
$$;

create or replace function private.without_rates(value jsonb) returns jsonb
language plpgsql immutable strict set search_path = '' as $$
begin
  if not private.names_rates(value) then
    return value;
  elsif jsonb_typeof(value) = 'array' then
    return (select jsonb_agg(private.without_rates(entry) order by place)
      from jsonb_array_elements(value) with ordinality as list (entry, place));
  end if;
  value := value - '{customRate, _gearSetPricePerDay, _gearSetPricePerWeek, _gearSetPricePerMonth}'::text[];
  if jsonb_typeof(value -> 'insuranceSettings') = 'object' then
    value := value || jsonb_build_object('insuranceSettings', (
      select coalesce(jsonb_object_agg(source, case when jsonb_typeof(insured) = 'object'
        then insured - '{ratePercent, estimatedValue}'::text[] else insured end), '{}')
      from jsonb_each(value -> 'insuranceSettings') as setting (source, insured)));
  end if;
  if jsonb_typeof(value -> 'shootLocations') = 'array' then
    value := value || jsonb_build_object('shootLocations', (
      select coalesce(jsonb_agg(case when jsonb_typeof(location) = 'object'
        then location - '{locationFee, deposit, insurance}'::text[] else location end order by place), '[]')
      from jsonb_array_elements(value -> 'shootLocations') with ordinality as list (location, place)));
  end if;
  return (select coalesce(jsonb_object_agg(key, case when jsonb_typeof(part) in ('array', 'object')
      then private.without_rates(part) else part end), '{}')
    from jsonb_each(value) as field (key, part));
end $$;

-- Own and rented gear are rows here, by the names that the settings of insurance have. What locations cost are texts.
create or replace function private.rates_of(project jsonb) returns jsonb
language sql immutable set search_path = '' as $$
  with item as (
    select item from jsonb_path_query(jsonb_build_array(project -> 'categories', project -> 'temporaryGear'),
      '$[*][*].items[*] ? (@.type() == "object")') as item
  ), paid as (
    select item as row from item
    union all
    select supplier from item, jsonb_path_query(item, '$.providerAssignments[*] ? (@.type() == "object")') as supplier
    union all
    select insured || jsonb_build_object('id', source)
    from jsonb_path_query(project, '$.settings.insuranceSettings ? (@.type() == "object")') as settings,
      jsonb_each(settings) as setting (source, insured)
    where jsonb_typeof(insured) = 'object'
  ), rate as (
    select field, jsonb_object_agg(row ->> 'id', replace(row ->> field, ',', '.')::numeric) as by_row
    from paid, unnest('{customRate, _gearSetPricePerDay, _gearSetPricePerWeek, _gearSetPricePerMonth, ratePercent,
      estimatedValue}'::text[]) as field
    where row ->> 'id' is not null and row ->> field ~ '^-?\d+([.,]\d+)?$'
    group by field
    union all
    select field, jsonb_object_agg(location ->> 'id', location ->> field)
    from jsonb_path_query(project, '$.productionHub.shootLocations[*] ? (@.type() == "object")') as location,
      unnest('{locationFee, deposit, insurance}'::text[]) as field
    where location ->> 'id' is not null and location ->> field <> ''
    group by field
  )
  select coalesce(jsonb_object_agg(field, by_row), '{}') from rate
$$;

create or replace function public.update_project_snapshot(
  project text, budget boolean, base_version bigint, difference jsonb, data jsonb, hash text, schema_version integer,
  device_id text, own_rev bigint default null
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  has_rates boolean := not budget and private.names_rates(coalesce(difference, data));
  -- A row that was moved brings the rate that its device knows, which may be an old one.
  are_newer boolean := difference @? '$.** ? (exists (@.customRate.now) || exists (@.ratePercent.now)
    || exists (@.estimatedValue.now) || exists (@.shootLocations.** ? (exists (@.locationFee.now)
    || exists (@.deposit.now) || exists (@.insurance.now))))' and project in (select private.my_projects_with_budget());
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
  -- of a first version stay in it until then, or until somebody joins.
  if answer ? 'version' and (has_rates and (base_version is not null or private.has_colleagues(project))
    or budget and base_version is null) then
    perform private.separate_rates(project, are_newer);
  end if;
  return answer;
end $$;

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

-- Devices of owners that were away while sharing ended go by what was there last.
update private.last_snapshots as budget set snapshot = jsonb_set(budget.snapshot, '{data, rates}', (
  select coalesce(budget.snapshot #> '{data, rates}', '{}') || coalesce(jsonb_object_agg(
    field, by_row || coalesce(budget.snapshot #> array['data', 'rates', field], '{}')), '{}')
  from jsonb_each(private.rates_of(project.snapshot -> 'data')) as rate (field, by_row)))
from private.last_snapshots as project
where budget.of_budget and not project.of_budget and project.project_id = budget.project_id
  and private.names_rates(project.snapshot -> 'data');
