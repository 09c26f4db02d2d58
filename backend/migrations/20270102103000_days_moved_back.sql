-- Whether what somebody has changed since then leaves a project with other shooting days than before.
create function private.has_moved_days(project text, person uuid, since timestamptz) returns boolean
language sql stable set search_path = '' as $$
  with edits as (
    select target_id, action, details -> 'fields' as fields, created_at, id from public.project_activity_log
    where project_id = project and actor_uid = person and created_at >= since and (target_type = 'shootingPeriods'
      or target_type = 'shootSchedule' and details @> '{"fields": [{"name": "shootingPeriods"}]}')
  ), periods as (
    select (array_agg(action order by created_at, id))[1] <> 'row_add' as was_there,
      (array_agg(action order by created_at desc, id desc))[1] <> 'row_delete' as is_there,
      -- Nobody knows what it was and is.
      bool_or(action = 'field_edit' and fields is null) as is_unknown, target_id
    from edits group by target_id
  ), dates as (
    select target_id, (array_agg(field -> 'from' order by created_at, id))[1] as was,
      (array_agg(field -> 'to' order by created_at desc, id desc))[1] as now
    from edits cross join jsonb_array_elements(fields) as field group by target_id, field ->> 'name'
  )
  select exists (
    select from periods where is_unknown or was_there <> is_there or (was_there and exists (
      select from dates where dates.target_id is not distinct from periods.target_id and was is distinct from now
    ))
  )
$$;
revoke execute on function private.has_moved_days from public;

-- The news wait for some minutes: whatever else the same person moves until then, they lead to it, too. Nobody hears of days
-- that are back where they were by then.
create or replace function private.tell_moved_days() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  due constant timestamptz := now() + interval '5 minutes';
  told jsonb := jsonb_build_object('senderName', private.name_of(new.actor_uid), 'projectId', new.project_id,
    'projectName', (select project_name from public.projects where project_id = new.project_id));
  waits_since timestamptz;
  member uuid;
begin
  perform pg_catalog.pg_advisory_xact_lock(pg_catalog.hashtextextended('moved days of ' || new.project_id, 0));
  select min(created_at) into waits_since from private.news
  where type = 'days_moved' and tries = 0 and next_try_at > now() and facts = told;
  if waits_since is not null then
    if not private.has_moved_days(new.project_id, new.actor_uid, waits_since) then
      delete from private.news where type = 'days_moved' and tries = 0 and next_try_at > now() and facts = told;
      delete from private.mails where kind = 'daysMoved' and tries = 0 and next_try_at > now() and details = told;
    end if;
    return null;
  end if;
  for member in
    select uid from public.project_members where project_id = new.project_id and uid <> new.actor_uid order by uid
  loop
    insert into private.news (user_id, type, local_id, facts, route, needs_attention, next_try_at)
    values (member, 'days_moved', 'days_moved_' || new.id, told, '/project/' || new.project_id || '?tab=calendar', true, due);
    perform private.mail_member(new.actor_uid, member, 'daysMoved', told);
  end loop;
  update private.mails set next_try_at = due
  where kind = 'daysMoved' and tries = 0 and next_try_at < due and details = told;
  return null;
end $$;
