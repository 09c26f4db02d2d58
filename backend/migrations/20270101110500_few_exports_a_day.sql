-- Of a large account an export is heavy work. It is counted where its rows are read, so that nobody gets past the limit by
-- asking for them directly; one that fails is taken back and doesn't count.
create function private.limit_exports() returns void
language plpgsql security definer set search_path = '' as $$
begin
  if private.count_try(concat('exports of ', auth.uid()), 5, 86400) > 0 then
    perform private.refuse(429, 'too_many_exports', 'Too many exports in 24 hours. Try again tomorrow.');
  end if;
end $$;
revoke execute on function private.limit_exports from public;
grant execute on function private.limit_exports to authenticated;

create or replace function public.export_my_rows() returns jsonb
language plpgsql volatile set search_path = '' as $$
declare
  registered record;
  columns text;
  rows jsonb;
  answer jsonb := '{}';
begin
  if not private.may_act() then return null; end if;
  perform private.limit_exports();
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
