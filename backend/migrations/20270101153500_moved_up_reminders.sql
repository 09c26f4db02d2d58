-- A call that moves up may leave no time to wait: then it is time to go now, and the old time must not ring.
create or replace function public.plan_reminders(plan jsonb) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() then
    perform private.refuse(401, 'session_not_found', 'Sign in first.');
  end if;
  if not private.has_consented('cloud_sync')
    or not exists (select from public.push_subscriptions where user_id = auth.uid()) then
    delete from private.reminders where user_id = auth.uid();
    return false;
  end if;
  delete from private.reminders
  where user_id = auth.uid() and next_try_at > now() and tries = 0
    and tag not in (select entry ->> 'tag' from jsonb_array_elements(plan) as entry);
  insert into private.reminders (user_id, tag, type, title, body, route, is_silent, rings_at, until, next_try_at)
  select auth.uid(), tag, type, left(title, 300), left(body, 500), route, is_silent, rings_at, until, rings_at
  from jsonb_to_recordset(plan) as planned
    (tag text, type text, title text, body text, route text, is_silent boolean, rings_at timestamptz, until timestamptz)
  -- What has rung stands here no more, and is not planned again.
  where rings_at > now() or exists (
    select from private.reminders as waiting
    where waiting.user_id = auth.uid() and waiting.tag = planned.tag and waiting.next_try_at > now() and tries = 0
  )
  order by rings_at limit 200
  on conflict (user_id, tag) do update set
    type = excluded.type, title = excluded.title, body = excluded.body, route = excluded.route,
    is_silent = excluded.is_silent, rings_at = excluded.rings_at, until = excluded.until,
    endpoints = null, tries = 0, next_try_at = excluded.rings_at;
  return true;
end $$;
