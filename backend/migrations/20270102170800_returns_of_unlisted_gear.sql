-- Feeds name the return of gear that has left the gear list and is still out, as a camera that broke on set, and no
-- pickup at a house whose gear was all canceled.
create or replace function private.pickups_of(project jsonb) returns jsonb
language sql immutable set search_path = '' as $$
  select coalesce(jsonb_object_agg(key, value), '{}')
  from jsonb_each(case jsonb_typeof(project -> 'providerPickupAppointments')
      when 'object' then project -> 'providerPickupAppointments' else '{}' end),
    substring(key from '^(?:__crew_)?([0-9a-f]{8}-[0-9a-f-]{27})') as supplier
  where supplier is null
    or exists (
      select from jsonb_path_query(
        jsonb_build_array(project -> 'categories', project -> 'temporaryGear'), '$[*][*].items[*]') as item
      where item ->> 'status' is distinct from 'canceled' and strpos(item::text, supplier) > 0)
    or (jsonb_path_exists(project -> 'pickupLists' -> key, '$.items[*] ? (@.here > 0)')
      and (select step ->> 'status' from jsonb_path_query(project -> 'houseOrders' -> key, '$.steps[*]') as step
        order by step ->> 'at' desc limit 1) in ('picked_up', 'active'))
$$;
