-- The first word of a copy may be one of its files, where the start never arrived: its path is no drive either.
create or replace function private.apply_offshoot_event(event public.offshoot_events) returns void
language plpgsql security definer set search_path = '' as $$
declare
  ends constant text[] := '{completed,verification-issue,failed,cancelled}';
  details constant jsonb := event.details;
  copy public.offloads;
  known jsonb := '[]';
  told jsonb := '[]';
  paths jsonb;
  is_new boolean;
begin
  if event.status is null or not exists (
    select from public.transfer_sessions where owner_id = event.user_id and id = event.session_id
  ) then
    return;
  end if;
  select * into copy from public.offloads
  where owner_id = event.user_id and transfer_session_id = event.session_id and card_label = event.card_label
    and id like 'offshoot-%'
  order by created_at desc, id desc limit 1;
  if copy.id is not null and event.occurred_at < copy.updated_at - interval '1 second' then
    return;
  end if;
  is_new := copy.id is null or (event.is_start and copy.status = any (ends));
  if not is_new then
    known := copy.destination_paths;
  end if;
  -- An event of a single file names where that file went, which is no further copy.
  if event.type !~* 'file' then
    told := coalesce(details -> 'destinations', '[]');
  end if;
  select coalesce(jsonb_agg(path order by place), '[]') into paths from (
    select path, min(place) as place
    from jsonb_array_elements(known || told) with ordinality as named (path, place)
    group by path order by place limit 20
  ) as each_once;
  if is_new then
    insert into public.offloads (owner_id, id, transfer_session_id, kind, camera_letter, card_label, reel_number, status,
      bytes_copied, total_bytes, source_path, destination_paths, verification_issues, started_at, completed_at,
      created_at, updated_at)
    values (event.user_id, 'offshoot-' || event.id, event.session_id, event.kind,
      case when event.kind = 'camera' then upper(substring(event.card_label from '^[A-Za-z]')) end, event.card_label,
      coalesce(substring(event.card_label from '(\d{1,6})\D*$')::int, 1), event.status,
      coalesce((details ->> 'bytesCopied')::bigint, 0), coalesce((details ->> 'totalBytes')::bigint, 0),
      details ->> 'source', paths, coalesce(details -> 'issues', '[]'),
      event.occurred_at, case when event.status = any (ends) then event.occurred_at end,
      event.occurred_at, event.occurred_at);
  elsif copy.status in ('pending', 'copying', 'verifying')
    or (copy.status = 'completed' and event.status in ('completed', 'verification-issue', 'failed')) then
    update public.offloads set
      status = event.status,
      bytes_copied = coalesce((details ->> 'bytesCopied')::bigint, bytes_copied),
      total_bytes = coalesce((details ->> 'totalBytes')::bigint, total_bytes),
      source_path = coalesce(details ->> 'source', source_path),
      destination_paths = paths,
      verification_issues = case when jsonb_array_length(verification_issues) < 200
        then verification_issues || coalesce(details -> 'issues', '[]') else verification_issues end,
      completed_at = case when event.status = any (ends) then event.occurred_at end,
      updated_at = greatest(event.occurred_at, copy.updated_at + interval '1 millisecond')
    where owner_id = copy.owner_id and id = copy.id;
  end if;
end $$;
