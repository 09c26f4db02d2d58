-- Who asked for the account to go, and when. It is closed at once and erased after 30 days.
create table private.deletions (
  uid uuid primary key references auth.users on delete cascade,
  asked_at timestamptz not null default now()
);

create function public.delete_my_account() returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.demand_fresh_proof();
  insert into private.deletions (uid) values (auth.uid()) on conflict do nothing;
  perform private.mail_owner(auth.uid(), 'accountDeleted');
  update auth.users set banned_until = 'infinity' where id = auth.uid();
  delete from auth.sessions where user_id = auth.uid();
end $$;

create function public.list_accounts_to_erase() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select uid from private.deletions where asked_at < now() - interval '30 days' order by asked_at limit 100
$$;

create function public.list_files_of(owner uuid) returns table (bucket text, name text)
language sql stable security definer set search_path = '' as $$
  select bucket_id, name from storage.objects where owner_id = owner::text order by name limit 1000
$$;

-- All rows refer to their owner and go with the account. Files go first: only their server can remove them.
create function public.erase_account(owner uuid) returns void
language sql security definer set search_path = '' as $$
  delete from auth.users where id in (select uid from private.deletions where uid = owner)
$$;

create function public.remove_leftovers() returns void
language sql security definer set search_path = '' as $$
  delete from private.tries where times[cardinality(times)] < now() - interval '1 day';
  delete from private.mails where created_at < now() - interval '30 days';
  delete from auth.users where email_confirmed_at is null and created_at < now() - interval '30 days';
$$;

-- All rows of which the caller is the owner, by table, as far as the caller may read them.
create function public.export_my_rows() returns jsonb
language plpgsql stable set search_path = '' as $$
declare
  registered record;
  rows jsonb;
  answer jsonb := '{}';
begin
  if not private.may_act() then return null; end if;
  for registered in select name, owner_column from private.tables where owner_column is not null order by name loop
    execute format(
      'select coalesce(jsonb_agg(to_jsonb(row)), ''[]'') from (select %s from public.%I where %I = auth.uid()) as row',
      (select string_agg(quote_ident(attname), ', ' order by attnum) from pg_catalog.pg_attribute
        where attrelid = format('public.%I', registered.name)::regclass and attnum > 0 and not attisdropped
          and has_column_privilege(attrelid, attnum, 'select')),
      registered.name, registered.owner_column
    ) into rows;
    answer := answer || jsonb_build_object(registered.name, rows);
  end loop;
  return answer;
end $$;

revoke execute on function public.delete_my_account, public.list_accounts_to_erase, public.list_files_of,
  public.erase_account, public.remove_leftovers, public.export_my_rows from public;
grant execute on function public.delete_my_account, public.export_my_rows to authenticated;
grant execute on function public.list_accounts_to_erase, public.list_files_of, public.erase_account, public.remove_leftovers
  to service_role;
