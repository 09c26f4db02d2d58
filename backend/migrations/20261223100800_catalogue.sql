-- The public catalogue of devices: a table for each category, and the version at which each last changed.
create table public.stock_versions (
  category text primary key,
  version int not null,
  hash text not null
);
call private.register_table('stock_versions', anybody_may => '{select}');
grant select on public.stock_versions to anon, authenticated;
create policy "anybody reads" on public.stock_versions for select to anon, authenticated using (true);

create function private.stock_table(category text) returns text
language sql immutable set search_path = ''
return 'stock_' || lower(regexp_replace(category, '([A-Z])', '_\1', 'g'));

do $$
declare
  name text;
begin
  foreach name in array string_to_array(
    'cameras monitors video fiz batteries batteryHotswaps carts wirelessReceivers audio lights gimbals drones '
    'droneControllers actionCameras actionCameraControllers modifiers lightStands flagsAndFrames consumables '
    'accessories viewfinders directorMonitors iosVideo videoAssist media lenses filterOptions', ' ') loop
    name := private.stock_table(name);
    execute format('create table public.%I (id text primary key, device jsonb not null)', name);
    call private.register_table(name, anybody_may => '{select}');
    execute format('grant select on public.%I to anon, authenticated', name);
    execute format('create policy "anybody reads" on public.%I for select to anon, authenticated using (true)', name);
  end loop;
end $$;

-- Puts the devices of one category in place of the older ones. Devices that know the version fetch them anew.
create function private.replace_stock(category text, devices jsonb) returns void
language plpgsql set search_path = '' as $$
declare
  new_hash text := md5(devices::text);
begin
  if exists (select from public.stock_versions as known where known.category = $1 and known.hash = new_hash) then
    return;
  end if;
  execute format('delete from public.%I', private.stock_table(category));
  execute format(
    'insert into public.%I select device ->> ''id'', device from jsonb_array_elements($1) as device on conflict do nothing',
    private.stock_table(category)
  ) using devices;
  insert into public.stock_versions as known values ($1, 1, new_hash)
  on conflict on constraint stock_versions_pkey do update set version = known.version + 1, hash = excluded.hash;
end $$;
revoke execute on function private.stock_table, private.replace_stock from public;
