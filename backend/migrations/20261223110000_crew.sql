-- Who works together again and again. Somebody is asked by their address, whether they have an account or not; only
-- the person with that confirmed address can accept.
create table public.crew_connections (
  id uuid primary key default gen_random_uuid(),
  asked_by uuid not null default auth.uid() references auth.users on delete cascade,
  email text not null check (length(email) between 3 and 320 and email = lower(trim(email))),
  connected_uid uuid references auth.users on delete cascade,
  status text not null default 'pending' check (status in ('pending', 'accepted', 'declined')),
  created_at timestamptz not null default now(),
  unique (asked_by, email),
  check (status <> 'accepted' or connected_uid is not null),
  check (connected_uid <> asked_by)
);
create index on public.crew_connections (connected_uid);
create index on public.crew_connections (email);
call private.register_table('crew_connections', owner_column => 'asked_by');
grant select, insert (email), delete on public.crew_connections to authenticated;
create policy "both read" on public.crew_connections for select to authenticated
  using (asked_by = (select auth.uid()) or connected_uid = (select auth.uid())
    or (status = 'pending' and email = (select private.my_address())));
create policy "people ask" on public.crew_connections for insert to authenticated
  with check (asked_by = (select auth.uid()) and email <> (select private.my_address())
    and (select private.has_consented('cloud_sync')));
create policy "both end it" on public.crew_connections for delete to authenticated
  using (asked_by = (select auth.uid()) or connected_uid = (select auth.uid()));

-- Answers whether there was such a question.
create function public.answer_connection(connection uuid, accepts boolean) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  asker uuid;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  elsif accepts and not private.has_consented('cloud_sync') then
    raise exception 'consent_required' using errcode = '42501';
  end if;
  update public.crew_connections
  set status = case when accepts then 'accepted' else 'declined' end,
    connected_uid = case when accepts then auth.uid() end
  where id = connection and status = 'pending' and email = private.my_address() and asked_by <> auth.uid()
  returning asked_by into asker;
  -- Both may have asked each other; one answer is enough.
  delete from public.crew_connections
  where accepts and asked_by = auth.uid() and status <> 'accepted'
    and email = (select lower(users.email) from auth.users where id = asker);
  return asker is not null;
end $$;

-- Of somebody who was asked only the address is known, until they accept.
create function public.list_my_connections()
returns table (id uuid, status text, asked_by_me boolean, uid uuid, email text, display_name text, photo_url text)
language sql stable security definer set search_path = '' as $$
  select connection.id, connection.status, connection.asked_by = auth.uid(), other.id,
    coalesce(other.email, connection.email), other.display_name, other.photo_url
  from public.crew_connections as connection
  left join public.profiles as other on other.id =
    case when connection.asked_by = auth.uid() then connection.connected_uid else connection.asked_by end
  where private.may_act() and (connection.asked_by = auth.uid() or connection.connected_uid = auth.uid()
    or (connection.status = 'pending' and connection.email = private.my_address()))
  order by connection.created_at
$$;
revoke execute on function public.answer_connection, public.list_my_connections from public;
grant execute on function public.answer_connection, public.list_my_connections to authenticated;

-- When people can't work, as they tell it to those with whom they share it.
create table public.crew_availability (
  id uuid primary key default gen_random_uuid(),
  owner_user_id uuid not null references auth.users on delete cascade,
  start_date date not null default current_date,
  end_date date not null default current_date,
  reason text check (length(reason) <= 500),
  updated_at timestamptz not null default now(),
  check (end_date >= start_date)
);
create index on public.crew_availability (owner_user_id, end_date);
call private.register_table('crew_availability', owner_column => 'owner_user_id');
grant select, insert, update, delete on public.crew_availability to authenticated;

-- They are connected, and the owner's share settings for the caller say so. These are synced in the clear for this.
create function private.shares_availability_with_me(owner uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.crew_connections as connection
    where connection.status = 'accepted'
      and ((connection.asked_by = owner and connection.connected_uid = auth.uid())
        or (connection.connected_uid = owner and connection.asked_by = auth.uid()))
  ) and exists (
    select from public.sync_entities as entity
    where entity.uid = owner and entity.type = 'shareSettings' and not entity.deleted
      and entity.data ->> 'connected_user_id' = auth.uid()::text
      and entity.data -> 'share_availability' = 'true'::jsonb
  )
$$;
revoke execute on function private.shares_availability_with_me from public;
grant execute on function private.shares_availability_with_me to authenticated;
create policy "own days" on public.crew_availability to authenticated
  using (owner_user_id = (select auth.uid()))
  with check (owner_user_id = (select auth.uid()) and (select private.has_consented('cloud_sync')));
create policy "connections read" on public.crew_availability for select to authenticated
  using (private.shares_availability_with_me(owner_user_id));

create function private.end_connections() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.crew_connections where new.uid in (asked_by, connected_uid);
  delete from public.crew_availability where owner_user_id = new.uid;
  return null;
end $$;
create trigger end_connections after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.end_connections();

-- Pictures of people in the address book.
insert into storage.buckets (id, name, file_size_limit, allowed_mime_types)
values ('contact-pictures', 'contact-pictures', 5 * 1024 * 1024, '{image/jpeg, image/png, image/webp}');
create policy "own contact pictures" on storage.objects to authenticated
  using (bucket_id = 'contact-pictures' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'contact-pictures' and (storage.foldername(name))[1] = (select auth.uid())::text);
