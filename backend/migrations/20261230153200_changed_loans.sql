-- Once gear is agreed, the owner's rental leads: whoever has asked reads the days, units and prices that it has now.
create function public.change_agreed_gear(request_id uuid, expected_version int, days jsonb, items jsonb)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{owner}', '{confirmed, active}');
begin
  if jsonb_typeof($4) is distinct from 'array' or jsonb_array_length($4) > 200 then
    perform private.refuse(400, 'validation_failed', 'A request has at most 200 things.');
  end if;
  -- What has left the rental won't come: it has to be found elsewhere.
  update public.gear_request_items as item set item_status = 'declined'
  where item.request_id = request.id
    and not exists (select from jsonb_array_elements($4) as line where line ->> 'id' = item.id::text);
  insert into public.gear_request_items as item (id, request_id, owner_user_id, place, item_label, owned_gear_id,
    quantity, item_status, final_daily_rate, total_price)
  select (line ->> 'id')::uuid, request.id, request.owner_user_id, place, coalesce(line ->> 'label', ''),
    nullif(line ->> 'gearId', ''), (line ->> 'quantity')::int, 'accepted', (line ->> 'finalDailyRate')::numeric,
    (line ->> 'totalPrice')::numeric
  from jsonb_array_elements($4) with ordinality as entry (line, place)
  on conflict (id) do update set quantity = excluded.quantity, item_status = excluded.item_status,
    final_daily_rate = excluded.final_daily_rate, total_price = excluded.total_price
  where item.request_id = excluded.request_id;
  update public.gear_requests set shoot_start = (days ->> 'shoot_start')::date, shoot_end = (days ->> 'shoot_end')::date,
    prep_days = (days ->> 'prep_days')::int, return_days = (days ->> 'return_days')::int
  where id = request.id returning * into request;
  -- Earlier versions of the application have no words for this step, but such for "accepted".
  perform private.tell_person(request.requester_user_id, 'gear_request',
    concat_ws(':', 'gear_request', request.id, request.version, 'changed'),
    jsonb_build_object('step', 'accepted', 'isChanged', true, 'requestId', request.id,
      'project', coalesce(request.project_title, ''), 'person', private.name_of_person(request.owner_user_id)),
    '/subrentals?request=' || request.id)
  where request.requester_user_id is not null;
  return request;
end $$;
comment on function public.change_agreed_gear is
  'The owner''s rental has other days, units or prices than were agreed: whoever has asked reads and hears of it';
revoke execute on function public.change_agreed_gear from public, anon;
grant execute on function public.change_agreed_gear to authenticated;
