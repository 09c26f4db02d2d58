-- People ask each other for gear. Both sides read a request, and nobody writes it but by the procedures below: each
-- checks first who asks, then whether the request is still as they saw it, and then does all of its step or nothing.
create table public.gear_requests (
  id uuid primary key default gen_random_uuid(),
  owner_user_id uuid not null references auth.users on delete cascade,
  -- Null for somebody without an account, who asked by the public catalogue.
  requester_user_id uuid references auth.users on delete cascade,
  source text check (source = 'public'),
  project_id text check (length(project_id) <= 200),
  project_title text check (length(project_title) <= 200),
  shoot_start date,
  shoot_end date,
  prep_days int not null default 0 check (prep_days between 0 and 60),
  return_days int not null default 0 check (return_days between 0 and 60),
  status text not null default 'requested' check (status in ('requested', 'quoted', 'renegotiating', 'confirmed',
    'active', 'returned', 'completed', 'declined', 'cancelled', 'expired')),
  version int not null default 1,
  -- What the requester wrote at first.
  message text check (length(message) <= 2000),
  -- Of the quoted prices, which are net.
  currency text not null default 'EUR' check (currency ~ '^[A-Z]{3}$'),
  halt_message text check (length(halt_message) <= 2000),
  expires_at timestamptz,
  reminder_12h_sent boolean not null default false,
  reminder_24h_sent boolean not null default false,
  -- An agreed request is called off by both.
  cancellation_asked_by uuid references auth.users on delete set null,
  requester_name text check (length(requester_name) <= 200),
  requester_company text check (length(requester_company) <= 200),
  requester_email text check (length(requester_email) <= 320),
  requester_phone text check (length(requester_phone) <= 100),
  requester_street text check (length(requester_street) <= 200),
  requester_zip text check (length(requester_zip) <= 20),
  requester_city text check (length(requester_city) <= 200),
  requester_country text check (length(requester_country) <= 100),
  requester_vat_id text check (length(requester_vat_id) <= 50),
  requested_items jsonb not null default '[]' check (octet_length(requested_items::text) <= 200000),
  -- The owner's devices have written down what was agreed, or that it was called off.
  acknowledged_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  check (shoot_end >= shoot_start),
  check (requester_user_id <> owner_user_id)
);
create index on public.gear_requests (owner_user_id, updated_at);
create index on public.gear_requests (requester_user_id, updated_at);
create index on public.gear_requests (expires_at) where expires_at is not null;

create table public.gear_request_items (
  id uuid primary key default gen_random_uuid(),
  request_id uuid not null references public.gear_requests on delete cascade,
  owner_user_id uuid not null references auth.users on delete cascade,
  place int not null default 0,
  item_label text not null default '' check (length(item_label) <= 300),
  device_library_item_id text check (length(device_library_item_id) <= 200),
  owned_gear_id text check (length(owned_gear_id) <= 200),
  quantity int not null default 1 check (quantity between 1 and 9999),
  item_status text not null default 'pending' check (item_status in ('pending', 'accepted', 'declined')),
  final_daily_rate numeric(12, 2) check (final_daily_rate >= 0),
  total_price numeric(14, 2) check (total_price >= 0),
  counter_price numeric(12, 2) check (counter_price >= 0)
);
create index on public.gear_request_items (request_id);

-- What either side has offered, in their order.
create table public.gear_request_quotes (
  id uuid primary key default gen_random_uuid(),
  request_id uuid not null references public.gear_requests on delete cascade,
  version int not null default 1,
  created_by uuid not null references auth.users on delete cascade,
  items_snapshot jsonb not null default '[]' check (octet_length(items_snapshot::text) <= 200000),
  message text check (length(message) <= 2000),
  created_at timestamptz not null default now(),
  unique (request_id, version)
);

create table public.gear_request_messages (
  id uuid primary key default gen_random_uuid(),
  request_id uuid not null references public.gear_requests on delete cascade,
  sender_user_id uuid not null references auth.users on delete cascade,
  message text not null default '' check (length(message) <= 2000),
  type text not null default 'halt' check (type in ('halt', 'counter_offer', 'cancellation')),
  created_at timestamptz not null default now()
);
create index on public.gear_request_messages (request_id);

call private.register_table('gear_requests', owner_column => 'owner_user_id');
call private.register_table('gear_request_items', owner_column => 'owner_user_id');
call private.register_table('gear_request_quotes', owner_column => 'created_by');
call private.register_table('gear_request_messages', owner_column => 'sender_user_id');
grant select on public.gear_requests, public.gear_request_items, public.gear_request_quotes,
  public.gear_request_messages to authenticated;
create policy "both sides read" on public.gear_requests for select to authenticated
  using (owner_user_id = (select auth.uid()) or requester_user_id = (select auth.uid()));
-- They ask the policy above.
create policy "both sides read" on public.gear_request_items for select to authenticated
  using (exists (select from public.gear_requests as request where request.id = request_id));
create policy "both sides read" on public.gear_request_quotes for select to authenticated
  using (exists (select from public.gear_requests as request where request.id = request_id));
create policy "both sides read" on public.gear_request_messages for select to authenticated
  using (exists (select from public.gear_requests as request where request.id = request_id));
-- Every step changes the request itself: whoever follows it misses nothing.
alter publication supabase_realtime add table public.gear_requests;

create function private.name_of_person(person uuid) returns text
language sql stable security definer set search_path = '' as $$
  select coalesce(nullif(display_name, ''), email) from public.profiles where id = person
$$;

-- With all that belongs to them, the latest first; the policies above choose.
create function public.list_gear_requests() returns setof jsonb
language sql stable set search_path = '' as $$
  select to_jsonb(request) || jsonb_build_object(
    'owner_name', private.name_of_person(request.owner_user_id),
    'gear_request_items', coalesce((select jsonb_agg(item order by item.place) from public.gear_request_items as item
      where item.request_id = request.id), '[]'),
    'gear_request_quotes', coalesce((select jsonb_agg(quote order by quote.version)
      from public.gear_request_quotes as quote where quote.request_id = request.id), '[]'),
    'gear_request_messages', coalesce((select jsonb_agg(letter order by letter.created_at)
      from public.gear_request_messages as letter where letter.request_id = request.id), '[]'))
  from public.gear_requests as request
  order by request.updated_at desc
  limit 500
$$;

-- Tells one side what has become of a request.
create function private.tell_of_gear_request(request public.gear_requests, person uuid, step text) returns void
language sql security definer set search_path = '' as $$
  select private.tell_person(person, 'gear_request', concat_ws(':', 'gear_request', request.id, request.version, step),
    jsonb_build_object(
      'step', step, 'requestId', request.id, 'project', coalesce(request.project_title, ''),
      'person', coalesce(case when person = request.owner_user_id then request.requester_name
        else private.name_of_person(request.owner_user_id) end, '')),
    '/subrentals?request=' || request.id)
  where person is not null
$$;

-- The first thing that each step does. Of two people who act at once the second waits here, and is refused.
create function private.take_gear_request(wanted uuid, expected_version int, sides text[], allowed text[])
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  select * into request from public.gear_requests
  where id = wanted and (('owner' = any (sides) and owner_user_id = auth.uid())
    or ('requester' = any (sides) and requester_user_id = auth.uid()))
  for update;
  if request.id is null then
    perform private.refuse(404, 'gear_request_missing', 'There is no such request.');
  elsif request.version is distinct from expected_version or not request.status = any (allowed)
    or request.status = 'requested' and request.expires_at <= now() then
    perform private.refuse(409, 'gear_request_changed', 'This request has changed meanwhile. Look at it again.');
  end if;
  update public.gear_requests set version = version + 1, updated_at = now() where id = wanted returning * into request;
  return request;
end $$;

-- Somebody asks a connection for gear. The device makes the id: if the answer is lost, it asks again with the same one.
create function public.create_gear_request(request_id uuid, owner uuid, details jsonb, items jsonb)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests;
  person public.profiles;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  elsif not private.has_consented('cloud_sync') then
    raise exception 'consent_required' using errcode = '42501';
  end if;
  select * into request from public.gear_requests where id = $1 and requester_user_id = auth.uid();
  if found then return request; end if;
  if not exists (
    select from public.crew_connections where status = 'accepted'
      and ((asked_by = owner and connected_uid = auth.uid()) or (connected_uid = owner and asked_by = auth.uid()))
  ) then
    perform private.refuse(403, 'not_connected', 'You are not connected with this person.');
  elsif jsonb_typeof(items) is distinct from 'array' or jsonb_array_length(items) not between 1 and 200 then
    perform private.refuse(400, 'validation_failed', 'Ask for 1 to 200 things.');
  elsif private.count_try(concat('gear requests by ', auth.uid()), 60, 3600) > 0 then
    perform private.refuse(429, 'over_request_rate_limit', 'You have sent too many requests. Try again in an hour.');
  end if;
  select * into person from public.profiles where id = auth.uid();
  insert into public.gear_requests (id, owner_user_id, requester_user_id, project_id, project_title, shoot_start,
    shoot_end, prep_days, return_days, message, requester_name, requester_email, requester_company, requester_phone,
    requester_street, requester_zip, requester_city, requester_country, requester_vat_id)
  values ($1, owner, auth.uid(), details ->> 'project_id', details ->> 'project_title', (details ->> 'shoot_start')::date,
    (details ->> 'shoot_end')::date, coalesce((details ->> 'prep_days')::int, 0),
    coalesce((details ->> 'return_days')::int, 0), nullif(trim(details ->> 'message'), ''),
    coalesce(nullif(person.display_name, ''), person.email), person.email, details ->> 'requester_company',
    details ->> 'requester_phone', details ->> 'requester_street', details ->> 'requester_zip',
    details ->> 'requester_city', details ->> 'requester_country', details ->> 'requester_vat_id')
  returning * into request;
  insert into public.gear_request_items
    (request_id, owner_user_id, place, item_label, device_library_item_id, owned_gear_id, quantity)
  select $1, owner, place, coalesce(item ->> 'item_label', ''), nullif(item ->> 'device_library_item_id', ''),
    nullif(item ->> 'owned_gear_id', ''), coalesce((item ->> 'quantity')::int, 1)
  from jsonb_array_elements(items) with ordinality as line (item, place);
  perform private.tell_of_gear_request(request, owner, 'requested');
  return request;
end $$;

-- The owner says item by item what they can lend. An empty list changes none.
create function public.accept_gear_request_items(request_id uuid, expected_version int, accepted uuid[])
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{owner}', '{requested}');
begin
  if cardinality(accepted) > 0 then
    update public.gear_request_items as item
    set item_status = case when item.id = any (accepted) then 'accepted' else 'declined' end
    where item.request_id = request.id;
    -- A mixed answer is told by the requester's devices, which know what has to be found elsewhere.
    if not exists (select from public.gear_request_items as item
      where item.request_id = request.id and item.item_status = 'declined') then
      perform private.tell_of_gear_request(request, request.requester_user_id, 'accepted');
    end if;
  end if;
  return request;
end $$;

create function public.decline_gear_request(request_id uuid, expected_version int, message text default null)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{owner}', '{requested, quoted, renegotiating}');
begin
  update public.gear_requests set status = 'declined', halt_message = nullif(trim($3), ''), expires_at = null
  where id = request.id returning * into request;
  delete from private.gear_quote_links as link where link.request_id = request.id;
  perform private.tell_of_gear_request(request, request.requester_user_id, 'declined');
  return request;
end $$;

create function public.halt_gear_request(request_id uuid, expected_version int, message text)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{owner}', '{requested}');
begin
  update public.gear_requests
  set halt_message = $3, expires_at = now() + interval '7 days', reminder_12h_sent = false, reminder_24h_sent = false
  where id = request.id returning * into request;
  insert into public.gear_request_messages (request_id, sender_user_id, message, type)
  values (request.id, auth.uid(), $3, 'halt');
  perform private.tell_of_gear_request(request, request.requester_user_id, 'halted');
  return request;
end $$;

create function private.add_gear_request_quote(request public.gear_requests, items jsonb, message text) returns int
language sql security definer set search_path = '' as $$
  insert into public.gear_request_quotes (request_id, version, created_by, items_snapshot, message)
  select request.id, coalesce(max(quote.version), 0) + 1, auth.uid(), $2, nullif(trim($3), '')
  from public.gear_request_quotes as quote where quote.request_id = request.id
  returning version
$$;

create function public.send_gear_request_quote(
  request_id uuid, expected_version int, items jsonb, message text default null, currency text default 'EUR'
) returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{owner}', '{requested, renegotiating}');
begin
  if request.source = 'public' then
    perform private.refuse(409, 'public_request',
      'Public requests must be quoted via send_public_gear_quote (sendPublicQuote).');
  end if;
  update public.gear_request_items as item
  set final_daily_rate = (line ->> 'finalDailyRate')::numeric, total_price = (line ->> 'totalPrice')::numeric
  from jsonb_array_elements(items) as line
  where item.request_id = request.id and item.id = (line ->> 'id')::uuid;
  perform private.add_gear_request_quote(request, items, message);
  update public.gear_requests set status = 'quoted', currency = $5, halt_message = null, expires_at = null
  where id = request.id returning * into request;
  perform private.tell_of_gear_request(request, request.requester_user_id, 'quoted');
  return request;
end $$;

create function public.send_gear_request_counter_offer(request_id uuid, expected_version int, items jsonb, message text)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{requester}', '{quoted}');
begin
  update public.gear_request_items as item set counter_price = (line ->> 'counterPrice')::numeric
  from jsonb_array_elements(items) as line
  where item.request_id = request.id and item.id = (line ->> 'id')::uuid;
  perform private.add_gear_request_quote(request, items, message);
  insert into public.gear_request_messages (request_id, sender_user_id, message, type)
  values (request.id, auth.uid(), coalesce($4, ''), 'counter_offer');
  update public.gear_requests set status = 'renegotiating' where id = request.id returning * into request;
  perform private.tell_of_gear_request(request, request.owner_user_id, 'countered');
  return request;
end $$;

-- The requester takes the quote as it stands.
create function public.agree_gear_request(request_id uuid, expected_version int) returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{requester}', '{quoted}');
begin
  update public.gear_requests set status = 'confirmed' where id = request.id returning * into request;
  perform private.tell_of_gear_request(request, request.owner_user_id, 'confirmed');
  return request;
end $$;

-- The owner notes that gear went out or came back, as the rental on their devices says it; also when that was a mistake.
create function public.move_gear_request(request_id uuid, expected_version int, new_status text)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests :=
    private.take_gear_request($1, $2, '{owner}', '{confirmed, active, returned, completed}');
begin
  if not coalesce(new_status = any ('{confirmed, active, returned, completed}'), false) then
    perform private.refuse(400, 'validation_failed', 'A request does not get this status by itself.');
  end if;
  update public.gear_requests
  set status = new_status, cancellation_asked_by = case when new_status = 'confirmed' then cancellation_asked_by end
  where id = request.id returning * into request;
  if new_status = any ('{active, returned}') then
    perform private.tell_of_gear_request(request, request.requester_user_id, new_status);
  end if;
  return request;
end $$;

-- Before anything is agreed the requester just takes it back. Afterwards the other side has to consent, except somebody
-- without an account, whom the owner tells.
create function public.cancel_gear_request(request_id uuid, expected_version int, message text default null)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests :=
    private.take_gear_request($1, $2, '{owner, requester}', '{requested, quoted, renegotiating, confirmed}');
  other uuid := case auth.uid() when request.owner_user_id then request.requester_user_id
    else request.owner_user_id end;
begin
  if nullif(trim($3), '') is not null then
    insert into public.gear_request_messages (request_id, sender_user_id, message, type)
    values (request.id, auth.uid(), trim($3), 'cancellation');
  end if;
  if request.status = 'confirmed' and other is not null then
    update public.gear_requests set cancellation_asked_by = auth.uid() where id = request.id returning * into request;
    perform private.tell_of_gear_request(request, other, 'cancellation');
  else
    update public.gear_requests set status = 'cancelled', expires_at = null, acknowledged_at = null
    where id = request.id returning * into request;
    perform private.tell_of_gear_request(request, other, 'cancelled');
  end if;
  delete from private.gear_quote_links as link where link.request_id = request.id;
  return request;
end $$;

create function public.resolve_gear_request_cancellation(request_id uuid, expected_version int, accepts boolean)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{owner, requester}', '{confirmed}');
  asker uuid := request.cancellation_asked_by;
begin
  if asker is null or asker = auth.uid() and accepts then
    perform private.refuse(409, 'gear_request_changed', 'This request has changed meanwhile. Look at it again.');
  end if;
  -- Whoever asked may also take that back.
  update public.gear_requests
  set cancellation_asked_by = null, status = case when accepts then 'cancelled' else status end,
    acknowledged_at = case when not accepts then acknowledged_at end
  where id = request.id returning * into request;
  if asker <> auth.uid() then
    perform private.tell_of_gear_request(request, asker, case when accepts then 'cancelled' else 'kept' end);
  end if;
  return request;
end $$;

-- The owner's device has written down what this version says. A later one has to be written down again.
create function public.acknowledge_gear_request(request_id uuid, seen_version int) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  update public.gear_requests set acknowledged_at = now()
  where id = $1 and owner_user_id = auth.uid() and version = $2;
  return found;
end $$;

-- Of a link to a quote only its hash is known. One answer, 30 days.
create table private.gear_quote_links (
  request_id uuid primary key references public.gear_requests on delete cascade,
  token_hash text not null unique check (length(token_hash) = 64),
  -- Who quotes, as they show themselves on paper.
  supplier jsonb not null check (octet_length(supplier::text) <= 200000),
  expires_at timestamptz not null default now() + interval '30 days',
  answer text check (answer in ('confirmed', 'declined'))
);

-- Takes what a visitor of a public catalogue asks for. Names and prices come from the catalogue, not from the visitor.
create function public.create_public_gear_request(link text, request jsonb) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  catalog public.rental_house_catalogs;
  wanted jsonb;
  made public.gear_requests;
begin
  select * into catalog from public.rental_house_catalogs where public_enabled and (token = link or slug = lower(link));
  if catalog.owner_uid is null then return null; end if;
  perform private.limit_strangers('gear requests from', 10);
  if private.count_try(concat('gear requests to ', catalog.owner_uid), 100, 86400) > 0 then
    perform private.refuse(429, 'over_request_rate_limit', 'This catalogue gets too many requests. Try again tomorrow.');
  elsif octet_length(request::text) > 100000 or jsonb_typeof(request -> 'requested_items') is distinct from 'array'
    or jsonb_array_length(request -> 'requested_items') > 100
    or coalesce(request ->> 'requester_email', '') !~ '^[^\s@<>,;"]+@[^\s@<>,;"]+\.[^\s@<>,;"]+$'
    or coalesce(trim(request ->> 'requester_name'), '') = '' then
    perform private.refuse(400, 'validation_failed', 'This request is incomplete or too large.');
  end if;
  select jsonb_agg(jsonb_strip_nulls(jsonb_build_object(
    'id', gen_random_uuid(), 'name', item -> 'name', 'owned_gear_id', item -> 'id', 'type', item -> 'type',
    'quantity', least(greatest((line ->> 'quantity')::numeric::int, 1), greatest((item ->> 'quantity')::numeric::int, 1)),
    'subItems', item -> 'subItems', 'daily_rate', catalog.prices -> (item ->> 'id') -> 'day')) order by place)
  into wanted
  from jsonb_array_elements(request -> 'requested_items') with ordinality as asked (line, place)
  join jsonb_array_elements(catalog.payload -> 'items') as item on item ->> 'id' = line ->> 'owned_gear_id';
  if wanted is null then
    perform private.refuse(400, 'validation_failed', 'None of this is in the catalogue any more.');
  end if;
  insert into public.gear_requests (owner_user_id, source, project_title, shoot_start, shoot_end, message, requester_name,
    requester_company, requester_email, requester_phone, requested_items)
  values (catalog.owner_uid, 'public', nullif(trim(request ->> 'project_title'), ''), (request ->> 'shoot_start')::date,
    (request ->> 'shoot_end')::date, nullif(trim(request ->> 'message'), ''), trim(request ->> 'requester_name'),
    nullif(trim(request ->> 'requester_company'), ''), lower(trim(request ->> 'requester_email')),
    nullif(trim(request ->> 'requester_phone'), ''), wanted)
  returning * into made;
  perform private.tell_of_gear_request(made, made.owner_user_id, 'requested');
  return true;
end $$;

-- A new quote ends the link to the one before.
create function public.send_public_gear_quote(
  request_id uuid, expected_version int, items jsonb, message text, link_token_hash text, supplier jsonb,
  currency text default 'EUR'
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{owner}', '{requested, quoted}');
begin
  if request.source is distinct from 'public' then
    perform private.refuse(409, 'not_public', 'This request came from somebody with an account.');
  end if;
  perform private.add_gear_request_quote(request, items, message);
  -- Line by line, as they were asked for.
  update public.gear_requests
  set status = 'quoted', currency = $7, halt_message = null, expires_at = null, requested_items = (
    select coalesce(jsonb_agg(asked || jsonb_build_object('daily_rate', coalesce(line -> 'finalDailyRate', '0'),
      'total_price', coalesce(line -> 'totalPrice', '0')) order by place), '[]')
    from jsonb_array_elements(request.requested_items) with ordinality as request_line (asked, place)
    left join lateral (select $3 -> (place::int - 1) as line) as quoted on true
  )
  where id = request.id returning * into request;
  delete from private.gear_quote_links as link where link.request_id = request.id;
  insert into private.gear_quote_links (request_id, token_hash, supplier) values (request.id, $5, $6);
  return jsonb_build_object('ok', true, 'version', request.version);
end $$;

create function private.limit_gear_quote_links(address text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if private.count_try(concat('gear quotes from ', address), 60, 3600) > 0 then
    perform private.refuse(429, 'over_request_rate_limit', 'Too many attempts. Try again in an hour.');
  end if;
end $$;

-- Answers {state}, and the quote where it is "open" or was answered.
create function public.open_gear_quote(link_token_hash text, address text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  link private.gear_quote_links;
  request public.gear_requests;
  quote public.gear_request_quotes;
begin
  perform private.limit_gear_quote_links(address);
  select * into link from private.gear_quote_links where token_hash = link_token_hash;
  if link.request_id is null then return '{"state": "missing"}'; end if;
  if link.answer is null and link.expires_at <= now() then return '{"state": "expired"}'; end if;
  select * into request from public.gear_requests where id = link.request_id;
  select * into quote from public.gear_request_quotes where request_id = link.request_id order by version desc limit 1;
  return jsonb_build_object('state', coalesce(link.answer, 'open'), 'supplier', link.supplier,
    'ownerName', private.name_of_person(request.owner_user_id), 'projectTitle', request.project_title,
    'requesterName', request.requester_name, 'shootStart', request.shoot_start, 'shootEnd', request.shoot_end,
    'items', quote.items_snapshot, 'message', quote.message, 'currency', request.currency, 'expiresAt', link.expires_at);
end $$;

create function public.answer_gear_quote(link_token_hash text, accepts boolean, address text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  link private.gear_quote_links;
  request public.gear_requests;
begin
  perform private.limit_gear_quote_links(address);
  -- The request first, as every other step does: in the other order two of them could wait for each other.
  select * into request from public.gear_requests
  where id = (select request_id from private.gear_quote_links where token_hash = link_token_hash) for update;
  select * into link from private.gear_quote_links where token_hash = link_token_hash;
  if link.request_id is null then return '{"state": "missing"}'; end if;
  if link.answer is not null then return jsonb_build_object('state', link.answer, 'answeredBefore', true); end if;
  if link.expires_at <= now() or request.status <> 'quoted' then return '{"state": "expired"}'; end if;
  update private.gear_quote_links set answer = case when accepts then 'confirmed' else 'declined' end
  where request_id = request.id returning * into link;
  update public.gear_requests set status = link.answer, version = version + 1, updated_at = now()
  where id = request.id returning * into request;
  perform private.tell_of_gear_request(request, request.owner_user_id,
    case when accepts then 'confirmed' else 'refused' end);
  return jsonb_build_object('state', link.answer);
end $$;

-- Halted requests end after a week; both sides hear of it a day and half a day before.
create function public.end_gear_requests() returns void
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests;
  step text;
begin
  for request in
    select * from public.gear_requests
    where status = 'requested' and expires_at <= now() + case
      when not reminder_24h_sent then interval '24 hours'
      when not reminder_12h_sent then interval '12 hours'
      else interval '0' end
    for update skip locked
  loop
    step := case when request.expires_at <= now() then 'expired' else 'expires' end;
    update public.gear_requests
    set status = case when step = 'expired' then 'expired' else status end, reminder_24h_sent = true,
      reminder_12h_sent = expires_at <= now() + interval '12 hours',
      version = version + case when step = 'expired' then 1 else 0 end, updated_at = now()
    where id = request.id returning * into request;
    -- By its name each reminder is told once.
    step := step || case when step = 'expires' and request.reminder_12h_sent then 'Soon' else '' end;
    perform private.tell_of_gear_request(request, request.owner_user_id, step);
    perform private.tell_of_gear_request(request, request.requester_user_id, step);
  end loop;
end $$;

revoke execute on function private.name_of_person, private.tell_of_gear_request, private.take_gear_request,
  private.add_gear_request_quote, private.limit_gear_quote_links, public.list_gear_requests, public.create_gear_request,
  public.accept_gear_request_items, public.decline_gear_request, public.halt_gear_request,
  public.send_gear_request_quote, public.send_gear_request_counter_offer, public.agree_gear_request,
  public.move_gear_request, public.cancel_gear_request, public.resolve_gear_request_cancellation,
  public.acknowledge_gear_request, public.create_public_gear_request, public.send_public_gear_quote,
  public.open_gear_quote, public.answer_gear_quote, public.end_gear_requests from public;
grant execute on function public.list_gear_requests, public.create_gear_request, public.accept_gear_request_items,
  public.decline_gear_request, public.halt_gear_request, public.send_gear_request_quote,
  public.send_gear_request_counter_offer, public.agree_gear_request, public.move_gear_request,
  public.cancel_gear_request, public.resolve_gear_request_cancellation, public.acknowledge_gear_request,
  public.send_public_gear_quote to authenticated;
grant execute on function public.create_public_gear_request to anon, authenticated;
grant execute on function public.open_gear_quote, public.answer_gear_quote, public.end_gear_requests to service_role;
-- For the list above, which reads with the caller's rights.
grant execute on function private.name_of_person to authenticated;
