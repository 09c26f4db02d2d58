-- Keys with which the notifier script of Offshoot reports how a card is copied. They open nothing else. Of the key only
-- a salted hash is kept.
create table public.user_api_keys (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  scope text not null check (scope = 'offshoot-webhook'),
  label text not null default '' check (length(label) <= 100),
  token_hash text not null unique check (token_hash ~ '^sha256\$v1:[0-9a-f]{32}:[0-9a-f]{64}$'),
  token_prefix text not null check (length(token_prefix) = 8),
  created_at timestamptz not null default now(),
  revoked_at timestamptz,
  updated_at timestamptz not null default now()
);
create index on public.user_api_keys (token_prefix) where revoked_at is null;
create index on public.user_api_keys (user_id);
call private.register_table('user_api_keys', owner_column => 'user_id');
grant select (id, user_id, scope, label, token_prefix, created_at, revoked_at, updated_at),
  insert (user_id, scope, label, token_hash, token_prefix), update (revoked_at) on public.user_api_keys to authenticated;
create policy "own keys" on public.user_api_keys for select to authenticated using (user_id = (select auth.uid()));
create policy "make a key" on public.user_api_keys for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "revoke a key, once" on public.user_api_keys for update to authenticated
  using (user_id = (select auth.uid()) and revoked_at is null)
  with check (user_id = (select auth.uid()) and revoked_at is not null);

create function private.stamp_api_key() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'INSERT' then
    if (select count(*) from public.user_api_keys where user_id = new.user_id and revoked_at is null) >= 20 then
      perform private.refuse(409, 'too_many_keys', 'Revoke a key before you make another.');
    end if;
  elsif new.revoked_at is not null then
    new.revoked_at := now();
  end if;
  new.updated_at := now();
  return new;
end $$;
create trigger stamp before insert or update on public.user_api_keys
  for each row execute function private.stamp_api_key();

-- What the script reported, each event once.
create table public.offshoot_events (
  user_id uuid not null references auth.users on delete cascade,
  id text not null check (length(id) <= 100),
  type text not null check (length(type) <= 200),
  -- Both from the name of the source. The session may reach the server later than its first events.
  session_id text not null check (length(session_id) <= 200),
  card_label text not null check (length(card_label) <= 200),
  kind text not null default 'camera' check (kind in ('camera', 'sound')),
  -- What it means for the copy; null for nothing.
  status text,
  is_start boolean not null default false,
  details jsonb not null default '{}',
  occurred_at timestamptz not null default now(),
  created_at timestamptz not null default now(),
  primary key (user_id, id)
);
create index on public.offshoot_events (user_id, session_id);
call private.register_table('offshoot_events', owner_column => 'user_id');
grant select on public.offshoot_events to authenticated;
create policy "own events" on public.offshoot_events for select to authenticated using (user_id = (select auth.uid()));

-- Only a start begins a new copy of a card. Once something was wrong with a copy, no later event makes it good.
create function private.apply_offshoot_event(event public.offshoot_events) returns void
language plpgsql security definer set search_path = '' as $$
declare
  copy public.offloads;
  is_over boolean := event.status in ('completed', 'verification-issue', 'failed', 'cancelled');
begin
  if event.status is null or not exists (
    select from public.transfer_sessions where owner_id = event.user_id and id = event.session_id
  ) then
    return;
  end if;
  select * into copy from public.offloads
  where owner_id = event.user_id and transfer_session_id = event.session_id and card_label = event.card_label
    and id like 'offshoot-%'
  order by created_at desc, id desc limit 1;
  if copy.id is not null and event.occurred_at < copy.updated_at then
    return;
  end if;
  if copy.id is null or (event.is_start and copy.status in ('completed', 'verification-issue', 'failed', 'cancelled')) then
    insert into public.offloads (owner_id, id, transfer_session_id, kind, camera_letter, card_label, reel_number,
      started_at, created_at, updated_at)
    values (event.user_id, 'offshoot-' || event.id, event.session_id, event.kind,
      case when event.kind = 'camera' then upper(substring(event.card_label from '^[A-Za-z]')) end, event.card_label,
      coalesce(substring(event.card_label from '(\d{1,6})\D*$')::int, 1),
      event.occurred_at, event.occurred_at, event.occurred_at)
    returning * into copy;
  elsif copy.status in ('verification-issue', 'failed', 'cancelled')
    or (copy.status = 'completed' and event.status not in ('verification-issue', 'failed')) then
    return;
  end if;
  update public.offloads set
    status = event.status,
    bytes_copied = coalesce((event.details ->> 'bytesCopied')::bigint, bytes_copied),
    total_bytes = coalesce((event.details ->> 'totalBytes')::bigint, total_bytes),
    source_path = coalesce(event.details ->> 'source', source_path),
    destination_paths = coalesce(event.details -> 'destinations', destination_paths),
    verification_issues = verification_issues || coalesce(event.details -> 'issues', '[]'),
    completed_at = case when is_over then event.occurred_at end,
    updated_at = event.occurred_at
  where owner_id = copy.owner_id and id = copy.id;
end $$;

create function private.apply_waiting_offshoot_events() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.apply_offshoot_event(event) from (
    select * from public.offshoot_events where user_id = new.owner_id and session_id = new.id order by occurred_at, id
  ) as event;
  return null;
end $$;
create trigger apply_waiting_offshoot_events after insert on public.transfer_sessions
  for each row execute function private.apply_waiting_offshoot_events();

-- Answers how many are new; null where the owner lets nothing of theirs be kept here.
create function public.keep_offshoot_events(person uuid, events jsonb) returns int
language plpgsql security definer set search_path = '' as $$
declare
  event public.offshoot_events;
  count int := 0;
begin
  if not coalesce((
    select withdrawn_at is null from public.user_consents
    where uid = person and consent_type = 'cloud_sync' order by granted_at desc limit 1
  ), false) then
    return null;
  end if;
  delete from public.offshoot_events where user_id = person and created_at < now() - interval '90 days';
  for event in
    select person, id, type, session_id, card_label, kind, status, is_start, details, least(occurred_at, now()), now()
    from jsonb_populate_recordset(null::public.offshoot_events, events) with ordinality
    order by occurred_at, ordinality
  loop
    insert into public.offshoot_events select event.* on conflict do nothing;
    if found then
      count := count + 1;
      perform private.apply_offshoot_event(event);
    end if;
  end loop;
  return count;
end $$;

create function private.erase_offshoot_events() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.offshoot_events where user_id = new.uid;
  return null;
end $$;
create trigger erase_offshoot_events after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.erase_offshoot_events();

-- Whoever copies a card, people may be elsewhere when it is done. What ended long ago only comes with a new device.
create function private.tell_of_copy() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.tell_person(
    new.owner_id, 'offload', 'offload_' || new.id || '_' || extract(epoch from new.completed_at)::bigint,
    jsonb_build_object('cardLabel', new.card_label, 'status', new.status, 'drives', jsonb_array_length(new.destination_paths)),
    '/data-management/history/' || new.transfer_session_id,
    needs_attention => new.status <> 'completed'
  );
  return null;
end $$;
create trigger tell_of_new_copy after insert on public.offloads
  for each row when (new.status in ('completed', 'verification-issue', 'failed')
    and new.completed_at > now() - interval '15 minutes')
  execute function private.tell_of_copy();
create trigger tell_of_copy after update on public.offloads
  for each row when (new.status in ('completed', 'verification-issue', 'failed') and new.status <> old.status
    and new.completed_at > now() - interval '15 minutes')
  execute function private.tell_of_copy();

revoke execute on function private.stamp_api_key, private.apply_offshoot_event, private.apply_waiting_offshoot_events,
  private.erase_offshoot_events, private.tell_of_copy, public.keep_offshoot_events from public;
grant execute on function public.keep_offshoot_events to service_role;
