-- Browsers that tell their owner of news although no page is open.
create table public.push_subscriptions (
  user_id uuid not null references auth.users on delete cascade,
  endpoint text not null check (endpoint like 'https://%' and length(endpoint) <= 2000),
  subscription_json text not null check (length(subscription_json) <= 5000),
  language text not null default 'en' check (language in ('en', 'de')),
  -- Of notifications that this device keeps to itself.
  muted_types text[] not null default '{}' check (cardinality(muted_types) <= 200),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  primary key (user_id, endpoint)
);
call private.register_table('push_subscriptions', owner_column => 'user_id');
grant select, insert, update, delete on public.push_subscriptions to authenticated;
create policy "own subscriptions" on public.push_subscriptions to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

create function private.limit_push_subscriptions() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- Whoever has more lost the older ones with their browsers.
  delete from public.push_subscriptions where user_id = new.user_id and endpoint in (
    select endpoint from public.push_subscriptions where user_id = new.user_id order by updated_at desc offset 20
  );
  return null;
end $$;
create trigger limit_push_subscriptions after insert on public.push_subscriptions
  for each row execute function private.limit_push_subscriptions();

-- What waits to be told. The function `tell-news` puts it into words, into the bell and on people's devices.
create table private.news (
  id bigint generated always as identity primary key,
  user_id uuid not null references auth.users on delete cascade,
  type text not null,
  local_id text not null,
  facts jsonb not null,
  route text not null,
  -- Otherwise it stands in the bell as read.
  needs_attention boolean not null,
  -- Those that could not be reached yet; null for all.
  endpoints text[],
  tries int not null default 0,
  next_try_at timestamptz not null default now(),
  created_at timestamptz not null default now()
);

-- Part of whatever happened, so nobody hears of what did not. `type` is one of the application's notifications with
-- words in `common/news`, `local_id` stays the same for the same event, `route` is a path of the application.
create function private.tell_person(
  person uuid, type text, local_id text, facts jsonb, route text, needs_attention boolean default true
) returns void
language sql security definer set search_path = '' as $$
  insert into private.news (user_id, type, local_id, facts, route, needs_attention)
  values (person, type, local_id, facts, route, needs_attention);
  select pg_catalog.pg_notify('news', '');
$$;

-- The next try is fixed before the first, as for mails. After a day nothing is news any more.
create function public.take_news() returns setof jsonb
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.news where created_at < now() - interval '1 day';
  return query
    with taken as (
      update private.news set tries = tries + 1, next_try_at = now() + interval '1 minute' * 2 ^ tries
      where id in (select id from private.news where next_try_at <= now() order by id limit 100 for update skip locked)
      returning *
    )
    select to_jsonb(taken) || jsonb_build_object('subscriptions', coalesce((
      select jsonb_agg(to_jsonb(known)) from public.push_subscriptions as known
      where known.user_id = taken.user_id and not taken.type = any (known.muted_types)
        and (taken.endpoints is null or known.endpoint = any (taken.endpoints))
    ), '[]'))
    from taken order by id;
end $$;

-- `gone`: the browser has ended these subscriptions, so they are of no use to anybody.
create function public.settle_news(news_id bigint, unreached text[], gone text[]) returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.push_subscriptions where endpoint = any (gone);
  if unreached = '{}' then
    delete from private.news where id = news_id;
  else
    update private.news set endpoints = unreached where id = news_id;
  end if;
end $$;

revoke execute on function private.tell_person, private.limit_push_subscriptions, public.take_news, public.settle_news
  from public;
grant execute on function public.take_news, public.settle_news to service_role;
