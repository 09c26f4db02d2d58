-- Own events of calendars, for whoever reads them on the server: a copy that the application keeps up to date. Days are
-- texts ("2026-03-29"), moments too ("2026-03-29T18:30:00.000Z"), as the application writes them.
create table public.calendar_events (
  user_id uuid not null references auth.users on delete cascade,
  id text not null,
  project_id text,
  title text,
  "start" text,
  "end" text,
  type text,
  color text,
  notes text,
  location text,
  external_id text,
  external_provider text,
  is_recurring boolean,
  recurrence_rule text,
  version integer not null default 1,
  deleted boolean not null default false,
  updated_at timestamptz not null default now(),
  created_at timestamptz not null default now(),
  -- Two people may have taken over the same event.
  primary key (user_id, id)
);
call private.register_table('calendar_events', owner_column => 'user_id');
grant select, insert, update, delete on public.calendar_events to authenticated;
create policy "own events" on public.calendar_events to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
create trigger demand_consent before insert or update on public.calendar_events
  for each statement when (auth.uid() is not null) execute function private.demand_sync_consent();

create function private.erase_calendar_events() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.calendar_events where user_id = new.uid;
  return null;
end $$;
create trigger erase_calendar_events after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.erase_calendar_events();

-- Calendars to which other applications subscribe. Whoever has the token reads the feed; it is made of 32 bytes.
create table public.calendar_feeds (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  name text not null default '' check (length(name) <= 100),
  config jsonb not null default '{}' check (octet_length(config::text) <= 2000),
  token text not null unique
    default encode(sha256(concat(gen_random_uuid(), gen_random_uuid(), gen_random_uuid())::bytea), 'hex'),
  created_at timestamptz not null default now()
);
create index on public.calendar_feeds (user_id);
call private.register_table('calendar_feeds', owner_column => 'user_id');
grant select, insert (user_id, name, config), delete on public.calendar_feeds to authenticated;
create policy "own feeds" on public.calendar_feeds to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

-- A feed with the records that it is made of. Of projects only what calendars show: they can be large.
create function public.read_calendar_feed(feed_token text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('name', feed.name, 'config', feed.config, 'records', (
    select coalesce(jsonb_object_agg(type, records), '{}')
    from (
      select type, jsonb_agg(case when type = 'projects'
        then (
          select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(data)
          where key = any (array['id', 'name', 'status', 'archived', 'trashed', 'deletedAt', 'shootSchedule',
            'travelDays', 'calendarRegion', 'excludeWeekendsFromCalendar', 'excludeHolidaysFromCalendar'])
        )
        else data end order by entity_id) as records
      from public.sync_entities
      where uid = feed.user_id and not deleted
        and type in ('projects', 'calendarEvents', 'ownedGear', 'timelineEvents', 'rentalTransactions')
      group by type
    ) as found
  ))
  from public.calendar_feeds as feed
  where feed.token = feed_token and not exists (select from private.deletions where uid = feed.user_id)
$$;
revoke execute on function private.erase_calendar_events, public.read_calendar_feed from public;
grant execute on function public.read_calendar_feed to service_role;
