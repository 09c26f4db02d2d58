-- Whoever rents without an account hears of a partial return, and reads at their link how many units are back.
create or replace function private.change_public_gear(request public.gear_requests, items jsonb) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.add_gear_request_quote(request, (
    select coalesce(jsonb_agg(jsonb_build_object('label', line -> 'label', 'quantity', line -> 'quantity',
      'finalDailyRate', line -> 'finalDailyRate', 'totalPrice', line -> 'totalPrice', 'returned', line -> 'returned')
      order by place), '[]')
    from jsonb_array_elements($2) with ordinality as entry (line, place)
  ), (select quote.message from public.gear_request_quotes as quote where quote.request_id = request.id
    order by quote.version desc limit 1));
  update public.gear_requests set requested_items = (
    select coalesce(jsonb_agg(jsonb_strip_nulls(jsonb_build_object('id', line -> 'id', 'name', line -> 'label',
      'quantity', line -> 'quantity', 'owned_gear_id', line -> 'gearId', 'daily_rate', line -> 'finalDailyRate',
      'total_price', line -> 'totalPrice', 'returned', line -> 'returned')) order by place), '[]')
    from jsonb_array_elements($2) with ordinality as entry (line, place))
  where id = request.id;
end $$;
