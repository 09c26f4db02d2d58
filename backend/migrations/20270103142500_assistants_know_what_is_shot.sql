-- What stands beside a shared project, such as its shots, are rows of its owner. An assistant of another member changes them
-- with the project: else a shot would stay behind when its day moves.
drop function public.apply_whole_change(uuid, text, jsonb, jsonb);
drop function public.apply_whole_batch(uuid, text, jsonb);

create function public.apply_whole_batch(batch_id uuid, device_id text, ops jsonb, owner uuid default auth.uid()) returns jsonb
language plpgsql set search_path = '' as $$
declare
  answers jsonb := public.apply_sync_batch(batch_id, device_id, ops, owner);
begin
  if exists (select from jsonb_array_elements(answers) answer where answer ? 'row') then
    raise exception 'Somebody has written meanwhile' using errcode = '40001';
  end if;
  return answers;
end $$;
comment on function public.apply_whole_batch is
  'Writes changes of records, or none of them where a device was faster';
revoke execute on function public.apply_whole_batch from public;
grant execute on function public.apply_whole_batch to authenticated;

create function public.apply_whole_change(
  batch_id uuid, device_id text, ops jsonb, snapshots jsonb, of_others jsonb default '[]'
) returns void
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
  for part in
    select auth.uid() as owner, apply_whole_change.batch_id, apply_whole_change.ops where apply_whole_change.ops <> '[]'
    union all
    select * from jsonb_to_recordset(of_others) as batch (owner uuid, batch_id uuid, ops jsonb)
    order by owner -- two people who plan with each other would wait for each other
  loop
    perform public.apply_whole_batch(part.batch_id, device_id, part.ops, part.owner);
  end loop;
end $$;
comment on function public.apply_whole_change is
  'Writes changes of own records, of shared projects and of what stands beside these, or none of them where somebody was faster';
revoke execute on function public.apply_whole_change from public;
grant execute on function public.apply_whole_change to authenticated;
