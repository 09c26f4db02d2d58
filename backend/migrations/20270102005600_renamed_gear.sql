-- Where a lens breaks, its owner writes the name of another one into its line: whoever has asked reads what will come.
create or replace function public.change_agreed_gear(request_id uuid, expected_version int, days jsonb, items jsonb,
  charged_rate numeric default null)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.change_agreed_gear($1, $2, $3, $4);
begin
  if request.source = 'public' and $5 is not null then
    update public.gear_requests set tax_rate = $5 where id = request.id returning * into request;
  end if;
  update public.gear_request_items as item set item_label = left(line ->> 'label', 300)
  from jsonb_array_elements($4) as line
  where item.request_id = request.id and item.id::text = line ->> 'id' and line ->> 'label' <> '';
  return request;
end $$;
