-- Who has no account reads a price with tax at their link: that changes, too.
alter function public.change_agreed_gear set schema private;
revoke execute on function private.change_agreed_gear from authenticated;
create function public.change_agreed_gear(request_id uuid, expected_version int, days jsonb, items jsonb,
  charged_rate numeric default null)
returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.change_agreed_gear($1, $2, $3, $4);
begin
  if request.source = 'public' and $5 is not null then
    update public.gear_requests set tax_rate = $5 where id = request.id returning * into request;
  end if;
  return request;
end $$;
comment on function public.change_agreed_gear is
  'The owner''s rental has other days, units, prices or tax than were agreed: whoever has asked reads and hears of it';
revoke execute on function public.change_agreed_gear from public, anon;
grant execute on function public.change_agreed_gear to authenticated;
