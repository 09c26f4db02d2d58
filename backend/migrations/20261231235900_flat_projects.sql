-- Looking for rates in fields within fields takes longer with each level, and everybody waits: a few kilobytes took 15 seconds.
-- Projects have about ten levels.
create function private.demand_flat(value jsonb) returns void
language plpgsql immutable set search_path = '' as $$
begin
  if value @? '$.**{100}' then
    perform private.refuse(400, 'validation_failed', 'This is nested too deeply.');
  end if;
end $$;

create or replace function private.names_rates(value jsonb) returns boolean
language plpgsql immutable strict set search_path = '' as $$
begin
  perform private.demand_flat(value);
  return value @? '$.** ? (exists (@.customRate)
    || exists (@.keyvalue() ? (@.key starts with "_gearSetPricePer"))
    || exists (@.insuranceSettings.** ? (@.ratePercent != null || @.estimatedValue != null))
    || exists (@.shootLocations.** ? (exists (@.keyvalue() ? (
      (@.key == "locationFee" || @.key == "deposit" || @.key == "insurance")
      && (@.value.type() == "object" || @.value like_regex "."))))))';
end $$;

create or replace function public.update_project_snapshot(
  project text, budget boolean, base_version bigint, difference jsonb, data jsonb, hash text, schema_version integer,
  device_id text, own_rev bigint default null
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  has_rates boolean;
  are_newer boolean;
  base jsonb;
  answer jsonb;
begin
  perform private.demand_flat(coalesce(difference, data));
  has_rates := not budget and private.names_rates(coalesce(difference, data));
  -- A row that was moved brings the rate that its device knows, which may be an old one.
  are_newer := difference @? '$.** ? (exists (@.customRate.now) || exists (@.ratePercent.now)
    || exists (@.estimatedValue.now) || exists (@.shootLocations.** ? (exists (@.locationFee.now)
    || exists (@.deposit.now) || exists (@.insurance.now))))' and project in (select private.my_projects_with_budget());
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
