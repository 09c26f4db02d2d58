-- Mails to somebody without an account speak the language in which they have asked, not that of the owner.
alter table public.gear_requests add column requester_language text check (requester_language in ('de', 'en'));

create or replace function public.create_public_gear_request(link text, request jsonb) returns boolean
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
    requester_company, requester_email, requester_phone, requester_language, requested_items)
  values (catalog.owner_uid, 'public', nullif(trim(request ->> 'project_title'), ''), (request ->> 'shoot_start')::date,
    (request ->> 'shoot_end')::date, nullif(trim(request ->> 'message'), ''), trim(request ->> 'requester_name'),
    nullif(trim(request ->> 'requester_company'), ''), lower(trim(request ->> 'requester_email')),
    nullif(trim(request ->> 'requester_phone'), ''),
    case when request ->> 'requester_language' in ('de', 'en') then request ->> 'requester_language' end, wanted)
  returning * into made;
  perform private.tell_of_gear_request(made, made.owner_user_id, 'requested');
  return true;
end $$;
