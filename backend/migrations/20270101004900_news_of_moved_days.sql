-- Who plans with others hears at the bell, and by mail, when shooting days have moved.
alter table private.news_mails drop constraint news_mails_kind_check;
alter table private.news_mails add constraint news_mails_kind_check
  check (kind in ('invites', 'comments', 'quotes', 'days'));

create or replace function public.list_my_stopped_mails() returns setof text
language sql stable security definer set search_path = '' as $$
  select kind from unnest(array['invites', 'comments', 'quotes', 'days']) as kind, auth.users as person
  where private.may_act() and person.id = auth.uid() and (not public.wants_news_by_mail(person.email)
    or exists (select from private.news_mails as mail where mail.address = person.email and mail.kind = kind.kind and is_off))
$$;

create or replace function private.mail_owner(owner uuid, kind text, details jsonb default '{}') returns void
language plpgsql security definer set search_path = '' as $$
declare
  address text := (select email from auth.users where id = owner);
  news_kind text := case when kind in ('quoteAccepted', 'quoteDeclined') then 'quotes'
    when kind = 'comment' then 'comments' when kind = 'daysMoved' then 'days' end;
  stop_token text := case when news_kind is not null then public.take_news_mail_token(address, news_kind) end;
begin
  if news_kind is not null and stop_token is null then
    return;
  end if;
  insert into private.mails (recipient, kind, language, details, news_kind, stop_token)
  select address, $2,
    case when coalesce(preferences.locale, person.raw_user_meta_data ->> 'locale') ilike 'de%' then 'de' else 'en' end,
    $3, news_kind, stop_token
  from auth.users as person left join public.user_preferences as preferences on preferences.id = person.id
  where person.id = owner;
end $$;

-- The news wait for some minutes: whatever else the same person moves until then, they lead to it, too.
create function private.tell_moved_days() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  due constant timestamptz := now() + interval '5 minutes';
  told jsonb := jsonb_build_object('senderName', private.name_of(new.actor_uid), 'projectId', new.project_id,
    'projectName', (select project_name from public.projects where project_id = new.project_id));
  member uuid;
begin
  perform pg_catalog.pg_advisory_xact_lock(pg_catalog.hashtextextended('moved days of ' || new.project_id, 0));
  if exists (select from private.news where type = 'days_moved' and tries = 0 and next_try_at > now()
    and facts = told) then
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
revoke execute on function private.tell_moved_days from public;
create trigger tell_moved_days after insert on public.project_activity_log
  for each row when (new.project_id is not null and (new.target_type = 'shootingPeriods'
    -- Periods of older versions have no ids, and change as a whole.
    or new.target_type = 'shootSchedule' and new.details @> '{"fields": [{"name": "shootingPeriods"}]}'))
  execute function private.tell_moved_days();
