-- A price that somebody takes without seeing the budget replaces none that others put there. Whoever takes a quote also
-- decides for which rows, so it only fills a gap, or follows what the same person asked before: they can be asked again.
create table private.rates_by_request (
  project_id text references public.projects on delete cascade,
  supplier_id text,
  owner_uid uuid not null references auth.users on delete cascade,
  rate jsonb not null,
  primary key (project_id, supplier_id)
);

create or replace function public.agree_gear_request(request_id uuid, expected_version int) returns public.gear_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.gear_requests := private.take_gear_request($1, $2, '{requester}', '{quoted}');
  sees_budget boolean := request.project_id in (select private.my_projects_with_budget());
  agreed jsonb;
begin
  update public.gear_requests set status = 'confirmed' where id = request.id returning * into request;
  perform from public.projects where project_id = request.project_id for no key update;
  select jsonb_object_agg(
    supplier ->> 'id', item.final_daily_rate * coalesce(
      jsonb_path_query_first(supplier, '$.quantity ? (@.type() == "number")'),
      jsonb_path_query_first(row, '$.quantity ? (@.type() == "number")'), '1')::numeric
    order by item.owned_gear_id is not distinct from supplier ->> 'ownedGearItemId')
  into agreed
  from public.project_snapshots as snapshot
  cross join jsonb_path_query(jsonb_build_array(snapshot.data -> 'categories', snapshot.data -> 'temporaryGear'),
    '$[*][*].items[*]') as row
  cross join jsonb_path_query(row, '$.providerAssignments[*] ? (@.id != null)') as supplier
  join public.gear_request_items as item on item.request_id = request.id and item.item_status <> 'declined'
    and (item.owned_gear_id = supplier ->> 'ownedGearItemId'
      or item.device_library_item_id = supplier ->> 'deviceLibraryItemId')
  left join public.project_budget_snapshots as budget on budget.project_id = snapshot.project_id
  cross join lateral (select budget.data #> array['rates', 'customRate', supplier ->> 'id'] as rate) as known
  where snapshot.project_id = request.project_id and snapshot.project_id in (select private.my_projects_to_edit())
    and supplier ->> '_sharedFromUserId' = request.owner_user_id::text and item.final_daily_rate is not null
    and (sees_budget or known.rate is null or exists (
      select from private.rates_by_request as last
      where (last.project_id, last.supplier_id, last.owner_uid, last.rate)
        = (snapshot.project_id, supplier ->> 'id', request.owner_user_id, known.rate)
    ));
  if agreed is not null then
    perform private.keep_rates(request.project_id, jsonb_build_object('customRate', agreed), true);
    insert into private.rates_by_request
    select request.project_id, supplier_id, request.owner_user_id, rate
    from jsonb_each(agreed) as line (supplier_id, rate) where not sees_budget
    on conflict (project_id, supplier_id) do update set owner_uid = excluded.owner_uid, rate = excluded.rate;
  end if;
  perform private.tell_of_gear_request(request, request.owner_user_id, 'confirmed');
  return request;
end $$;
