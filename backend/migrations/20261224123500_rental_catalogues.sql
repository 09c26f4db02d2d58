-- What people show others of their gear: copies that the owner's device makes. The rows are their owner's alone, since
-- each also holds its link, its prices and with whom else it is shared; everybody else asks the procedures below.
create table public.rental_house_catalogs (
  owner_uid uuid not null default auth.uid() references auth.users on delete cascade,
  house_id text not null check (length(house_id) between 1 and 200),
  -- For everybody with the link, once it is on: {houseName, company, items, categoryOrder}.
  payload jsonb not null default '{}' check (length(payload::text) < 4000000),
  -- For colleagues: {items, sets}.
  crew jsonb not null default '{}' check (length(crew::text) < 4000000),
  -- For colleagues who may see them, by the id of the item or set.
  prices jsonb not null default '{}' check (length(prices::text) < 1000000),
  -- By it devices tell whether theirs is another one.
  content_hash text not null default '' check (length(content_hash) <= 64),
  updated_at timestamptz not null default now(),
  public_enabled boolean not null default false,
  shared_user_ids uuid[] not null default '{}' check (cardinality(shared_user_ids) <= 500),
  -- No name link can be equal to one: names have no underscores.
  token text not null unique default replace(gen_random_uuid()::text, '-', '_'),
  slug text unique,
  primary key (owner_uid, house_id)
);
call private.register_table('rental_house_catalogs', owner_column => 'owner_uid');
grant select, delete,
  insert (owner_uid, house_id, payload, crew, prices, content_hash, updated_at, public_enabled, shared_user_ids),
  update (owner_uid, house_id, payload, crew, prices, content_hash, updated_at, public_enabled, shared_user_ids)
  on public.rental_house_catalogs to authenticated;
create policy "own catalogues" on public.rental_house_catalogs to authenticated
  using (owner_uid = (select auth.uid()))
  with check (owner_uid = (select auth.uid()) and (select private.has_consented('cloud_sync')));

-- Names in links, which stay their owner's for ever: they stand on printed cards. Kept as hashes, since they outlast the
-- account.
create table private.catalog_names (
  name_hash text primary key,
  owner_uid uuid references auth.users on delete set null
);
create index on private.catalog_names (owner_uid);

-- Gives a catalogue a link that people can read, and answers its name: the wanted one, or that with four more letters
-- where it is taken. A catalogue keeps its first name.
create function public.name_rental_catalog(house text, wanted text) returns text
language plpgsql security definer set search_path = '' as $$
declare
  known text;
  candidate text := wanted;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  select slug into known from public.rental_house_catalogs where owner_uid = auth.uid() and house_id = house for update;
  if not found or known is not null then
    return known;
  elsif wanted !~ '^[a-z0-9]+(-[a-z0-9]+)*$' or length(wanted) > 40 then
    raise exception 'invalid_name' using errcode = '22023';
  end if;
  for attempt in 1..20 loop
    insert into private.catalog_names values (encode(sha256(convert_to(candidate, 'UTF8')), 'hex'), auth.uid())
    on conflict do nothing;
    if exists (
      select from private.catalog_names as name
      where name_hash = encode(sha256(convert_to(candidate, 'UTF8')), 'hex') and name.owner_uid = auth.uid()
    ) and not exists (select from public.rental_house_catalogs where slug = candidate) then
      update public.rental_house_catalogs set slug = candidate where owner_uid = auth.uid() and house_id = house;
      return candidate;
    end if;
    candidate := rtrim(left(wanted, 35), '-') || '-' || left(md5(gen_random_uuid()::text), 4);
  end loop;
  raise exception 'name_taken' using errcode = '23505';
end $$;

-- The public page. Null for a link that is off or never was.
create function public.get_rental_catalog(link text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('houseName', payload -> 'houseName', 'company', payload -> 'company',
    'items', payload -> 'items', 'categoryOrder', payload -> 'categoryOrder')
  from public.rental_house_catalogs
  where public_enabled and (token = link or slug = lower(link))
$$;

-- What colleagues show the caller, as long as they are connected: catalogues that name them, and the owner's own gear
-- where the share settings say so. Those sync in the clear for this.
create function public.list_shared_rental_catalogs()
returns table (owner_uid uuid, owner_name text, house_id text, payload jsonb, crew jsonb, prices jsonb)
language sql stable security definer set search_path = '' as $$
  select catalog.owner_uid, coalesce(nullif(profile.display_name, ''), profile.email), catalog.house_id,
    jsonb_build_object(
      'houseName', coalesce(
        case when catalog.house_id = 'self:' || catalog.owner_uid
          then nullif(settings.data ->> 'personal_shareable_rental_name', '') end,
        catalog.payload ->> 'houseName'),
      'company', catalog.payload -> 'company', 'categoryOrder', catalog.payload -> 'categoryOrder'),
    catalog.crew,
    case when settings.data -> 'share_prices' = 'true'::jsonb then catalog.prices end
  from (
    select distinct case when asked_by = auth.uid() then connected_uid else asked_by end as uid
    from public.crew_connections
    where status = 'accepted' and (asked_by = auth.uid() or connected_uid = auth.uid())
  ) as colleague
  join public.rental_house_catalogs as catalog on catalog.owner_uid = colleague.uid
  join public.profiles as profile on profile.id = colleague.uid
  left join lateral (
    select entity.data from public.sync_entities as entity
    where entity.uid = colleague.uid and entity.type = 'shareSettings' and not entity.deleted
      and entity.data ->> 'connected_user_id' = auth.uid()::text
    order by entity.rev desc limit 1
  ) as settings on true
  where private.may_act() and (auth.uid() = any (catalog.shared_user_ids)
    or (catalog.house_id = 'self:' || catalog.owner_uid and settings.data -> 'share_owned_gear' = 'true'::jsonb))
  order by 2, catalog.house_id
$$;
revoke execute on function public.name_rental_catalog, public.get_rental_catalog, public.list_shared_rental_catalogs
  from public;
grant execute on function public.name_rental_catalog, public.list_shared_rental_catalogs to authenticated;
grant execute on function public.get_rental_catalog to anon, authenticated;

create function private.end_rental_catalogs() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.rental_house_catalogs where owner_uid = new.uid;
  return null;
end $$;
create trigger end_rental_catalogs after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.end_rental_catalogs();
