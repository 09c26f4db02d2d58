-- Whoever adds own gear to a project may not see its budget, and yet the budget has to know what that gear costs. What
-- stands there stays.
create function public.hand_in_gear_prices(project text, rates jsonb) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() or project not in (select private.my_projects_to_edit()) then
    perform private.refuse(403, 'not_an_editor', 'Only the editors of this project change it.');
  elsif octet_length(rates::text) > 500000 or rates @? '$.*.* ? (@.type() != "number")'
    or rates - '{_gearSetPricePerDay, _gearSetPricePerWeek, _gearSetPricePerMonth}'::text[] <> '{}' then
    perform private.refuse(400, 'no_gear_prices', 'These are no prices of gear.');
  end if;
  perform private.keep_rates(project, rates, false);
end $$;
revoke execute on function public.hand_in_gear_prices from public;
grant execute on function public.hand_in_gear_prices to authenticated;
