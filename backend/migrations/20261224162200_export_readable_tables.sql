-- "Export my data" failed for everybody once there was a table that only the server reads: it is left out.
create or replace function public.export_my_rows() returns jsonb
language plpgsql stable set search_path = '' as $$
declare
  registered record;
  columns text;
  rows jsonb;
  answer jsonb := '{}';
begin
  if not private.may_act() then return null; end if;
  for registered in
    select name, owner_column, has_two_sides from private.tables where owner_column is not null order by name
  loop
    select string_agg(quote_ident(attname), ', ' order by attnum) into columns
      from pg_catalog.pg_attribute
      where attrelid = format('public.%I', registered.name)::regclass and attnum > 0 and not attisdropped
        and has_column_privilege(attrelid, attnum, 'select');
    continue when columns is null;
    execute format(
      'select coalesce(jsonb_agg(to_jsonb(row)), ''[]'') from (select %s from public.%I where %L or %I = auth.uid()) as row',
      columns, registered.name, registered.has_two_sides, registered.owner_column
    ) into rows;
    answer := answer || jsonb_build_object(registered.name, rows);
  end loop;
  return answer;
end $$;
