-- One step of an assistant may change own records and projects that several people plan. Refused halfway, it left own gear
-- booked on days that the project does not have.
create function public.apply_whole_change(batch_id uuid, device_id text, ops jsonb, snapshots jsonb) returns void
language plpgsql set search_path = '' as $$
declare
  part record;
begin
  for part in
    select * from jsonb_to_recordset(snapshots) as part (
      project text, budget boolean, base_version bigint, difference jsonb, data jsonb, hash text, schema_version integer,
      prices jsonb
    )
  loop
    if part.prices is not null then
      perform public.hand_in_gear_prices(part.project, part.prices);
    end if;
    if not public.update_project_snapshot(part.project, part.budget, part.base_version, part.difference, part.data,
      part.hash, part.schema_version, device_id) ? 'version' then
      raise exception 'Somebody has written meanwhile' using errcode = '40001';
    end if;
  end loop;
  if ops <> '[]' then
    perform public.apply_whole_batch(batch_id, device_id, ops);
  end if;
end $$;
comment on function public.apply_whole_change is
  'Writes changes of own records and of shared projects, or none of them where somebody was faster';
revoke execute on function public.apply_whole_change from public;
grant execute on function public.apply_whole_change to authenticated;
