-- In a feed own gear without a name is called as its device, one of its owner's or of the public catalogue: as on screens.
do $$ begin
  execute (
    select 'create view private.stock_devices as '
      || string_agg(format('select id, device ->> ''name'' as name from public.%I', name), ' union all ')
    from private.tables where starts_with(name, 'stock_') and name <> 'stock_versions'
  );
end $$;

alter function public.read_calendar_feed set schema private;
create function public.read_calendar_feed(feed_token text) returns jsonb
language sql stable security definer set search_path = '' as $$
  with read as materialized (
    select private.read_calendar_feed(feed_token) as feed
  ), own_devices as materialized (
    select device ->> 'id' as id, max(device ->> 'name') as name
    from public.calendar_feeds as feed
      join public.sync_entities as library on uid = feed.user_id and type = 'deviceLibrary' and not deleted,
      private.rows_of(library.data -> 'items') as device
    where feed.token = feed_token
    group by 1
  )
  select jsonb_set(feed, '{records,ownedGear}', (
    select coalesce(jsonb_agg(item || jsonb_build_object(
      'label', coalesce(nullif(item ->> 'label', ''), own_devices.name, stock.name)) order by place), '[]')
    from jsonb_array_elements(feed #> '{records,ownedGear}') with ordinality as gear (item, place)
      cross join lateral (
        select coalesce(nullif(item ->> 'deviceLibraryItemId', ''), item ->> 'device_library_item_id') as id
      ) as device
      left join own_devices on own_devices.id = device.id
      left join private.stock_devices as stock on stock.id = device.id
  ))
  from read
$$;
revoke execute on function public.read_calendar_feed from public;
grant execute on function public.read_calendar_feed to service_role;
