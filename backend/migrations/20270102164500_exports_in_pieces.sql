-- An account can hold more than one answer may. So its rows are handed out in pieces, table by table.
drop function public.export_my_rows;

create function public.begin_export() returns text[]
language plpgsql volatile set search_path = '' as $$
begin
  if not private.may_act() then return null; end if;
  perform private.limit_exports();
  return array(
    select name from private.tables
    where owner_column is not null and has_any_column_privilege(format('public.%I', name), 'select')
    order by name
  );
end $$;
revoke execute on function public.begin_export from public, anon;
grant execute on function public.begin_export to authenticated;
comment on function public.begin_export is
  'Counts an export of the caller''s data, and names the tables whose rows belong to it';

create function public.export_rows(from_table text, after_key text[] default '{}') returns json
language plpgsql stable set search_path = '' as $$
declare
  registered record;
  columns text;
  keys text;
  found record;
  piece text;
  pieces text[] := '{}';
  letters integer := 0;
  last_key text[];
begin
  if not private.may_act() then return null; end if;
  select name, owner_column, has_two_sides into registered
  from private.tables where name = from_table and owner_column is not null;
  if registered.name is null then
    perform private.refuse(404, 'no_table', 'No rows of this table belong to anybody.');
  end if;
  select string_agg(quote_ident(attname), ', ' order by attnum) into columns
    from pg_catalog.pg_attribute
    where attrelid = format('public.%I', registered.name)::regclass and attnum > 0 and not attisdropped
      and has_column_privilege(attrelid, attnum, 'select');
  select string_agg(format('%I::text', attname), ', ' order by attnum) into keys
    from pg_catalog.pg_index join pg_catalog.pg_attribute on attrelid = indrelid and attnum = any (indkey)
    where indrelid = format('public.%I', registered.name)::regclass and indisprimary;
  for found in execute format(
    'select array[%s] collate "C" as "=key", %s from public.%I
     where (%L or %I = auth.uid()) and array[%1$s] collate "C" > $1 order by 1',
    keys, columns, registered.name, registered.has_two_sides, registered.owner_column
  ) using after_key loop
    piece := to_jsonb(found) - '=key';
    pieces := pieces || piece;
    letters := letters + length(piece);
    if letters > 4000000 then
      last_key := found."=key";
      exit;
    end if;
  end loop;
  return json_build_object('rows', concat('[', array_to_string(pieces, ','), ']')::json, 'last_key', last_key);
end $$;
revoke execute on function public.export_rows from public, anon;
grant execute on function public.export_rows to authenticated;
comment on function public.export_rows is
  'Rows of a table that belong to the caller, some megabytes at once; "last_key" leads to the next ones';
