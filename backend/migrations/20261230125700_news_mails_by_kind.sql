-- Mails that repeat what the bell tells, by kind and address: invited people may have no account. Each such mail holds
-- the token, which switches off this kind for this address and opens nothing else.
create table private.news_mails (
  address text not null,
  kind text not null check (kind in ('invites', 'comments', 'quotes')),
  token text not null unique default replace(concat(gen_random_uuid(), gen_random_uuid()), '-', ''),
  is_off boolean not null default false,
  primary key (address, kind)
);

alter table private.mails add column news_kind text, add column stop_token text;

-- Answers the token for a mail of that kind, and null where nobody wants one.
create function public.take_news_mail_token(mail_address text, mail_kind text) returns text
language plpgsql security definer set search_path = '' as $$
declare
  known private.news_mails;
begin
  insert into private.news_mails (address, kind) values (lower(mail_address), mail_kind)
  on conflict (address, kind) do update set is_off = news_mails.is_off
  returning * into known;
  -- Older versions have one switch for all kinds.
  return case when not known.is_off and public.wants_news_by_mail(mail_address) then known.token end;
end $$;

-- Answers the kind; null for a token that no mail holds.
create function public.stop_news_mails(stop_token text) returns text
language sql security definer set search_path = '' as $$
  update private.news_mails set is_off = true where token = stop_token returning kind
$$;
revoke execute on function public.take_news_mail_token, public.stop_news_mails from public;
grant execute on function public.take_news_mail_token, public.stop_news_mails to service_role;

-- The kinds that the caller does without.
create function public.list_my_stopped_mails() returns setof text
language sql stable security definer set search_path = '' as $$
  select kind from unnest(array['invites', 'comments', 'quotes']) as kind, auth.users as person
  where private.may_act() and person.id = auth.uid() and (not public.wants_news_by_mail(person.email)
    or exists (select from private.news_mails as mail where mail.address = person.email and mail.kind = kind.kind and is_off))
$$;

create function public.set_my_news_mails(mail_kind text, is_wanted boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  own text := (select email from auth.users where id = auth.uid() and private.may_act());
begin
  if own is null then
    return;
  end if;
  -- Whoever had switched off all of them keeps the others so.
  insert into private.news_mails (address, kind, is_off)
  select own, stopped, true from public.list_my_stopped_mails() as stopped
  on conflict (address, kind) do update set is_off = true;
  update public.user_preferences set email_notifications_enabled = true
  where id = auth.uid() and not email_notifications_enabled;
  insert into private.news_mails (address, kind, is_off) values (own, mail_kind, not is_wanted)
  on conflict (address, kind) do update set is_off = excluded.is_off;
end $$;
revoke execute on function public.list_my_stopped_mails, public.set_my_news_mails from public;
grant execute on function public.list_my_stopped_mails, public.set_my_news_mails to authenticated;

-- What somebody wants goes with them to another address, and ends with their account.
create function private.move_news_mails() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' then
    delete from private.news_mails where address = new.email;
    update private.news_mails set address = new.email where address = old.email;
  else
    delete from private.news_mails where address = old.email;
  end if;
  return null;
end $$;
create trigger move_news_mails after update of email on auth.users
  for each row when (old.email is distinct from new.email) execute function private.move_news_mails();
create trigger end_news_mails after delete on auth.users
  for each row execute function private.move_news_mails();
revoke execute on function private.move_news_mails from public;

create or replace function private.mail_owner(owner uuid, kind text, details jsonb default '{}') returns void
language plpgsql security definer set search_path = '' as $$
declare
  address text := (select email from auth.users where id = owner);
  news_kind text := case when kind in ('quoteAccepted', 'quoteDeclined') then 'quotes' when kind = 'comment' then 'comments' end;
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

-- With a token, the mail repeats what the bell tells.
drop function public.queue_notification_mail;
create function public.queue_notification_mail(
  sender uuid, client_token text, recipient text, texts jsonb, news_kind text default null, stop_token text default null
) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  language text;
begin
  delete from private.notification_mails as old where old.created_at < now() - interval '60 days';
  insert into private.notification_mails (sender, client_token) values ($1, $2) on conflict do nothing;
  if not found then return false; end if;
  if private.count_try(concat('notices by ', sender), 40, 3600) > 0
    or private.count_try(concat('notices by ', sender, ' to ', lower(recipient)), 5, 3600) > 0 then
    perform private.refuse(429, 'over_email_send_rate_limit', 'You have sent too many mails. Try again in an hour.');
  end if;
  select case when coalesce(preferences.locale, person.raw_user_meta_data ->> 'locale') ilike 'de%' then 'de' else 'en' end
  into language
  from auth.users as person left join public.user_preferences as preferences on preferences.id = person.id
  where person.email = lower($3) or person.id = $1
  order by person.email = lower($3) desc
  limit 1;
  insert into private.mails (recipient, kind, language, details, news_kind, stop_token)
  values (recipient, 'notification', language, texts -> language, news_kind, stop_token);
  return true;
end $$;
revoke execute on function public.queue_notification_mail from public;
grant execute on function public.queue_notification_mail to service_role;

-- A mail comes for each mention, and for the first answer since somebody last wrote: not for each line.
create or replace function private.tell_comment() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  member record;
  facts jsonb;
begin
  -- An answer opens its thread again, or nobody would find it.
  update public.project_comments set is_settled = false where id = new.thread_id and is_settled;
  for member in
    select uid, uid = any (new.mentioned) as is_mentioned, (
      select max(created_at) from public.project_comments where new.thread_id in (id, thread_id) and user_id = uid
    ) as wrote_at
    from public.project_members where project_id = new.project_id and uid <> new.user_id
  loop
    continue when not member.is_mentioned and member.wrote_at is null;
    facts := jsonb_build_object('isMention', member.is_mentioned, 'senderName', private.name_of(new.user_id),
      'place', new.place_name,
      'projectName', (select project_name from public.projects where project_id = new.project_id));
    perform private.tell_person(member.uid, 'comment', 'comment_' || new.id, facts,
      '/project/' || new.project_id || '?tab=gear-list&comment=' || new.id);
    if member.is_mentioned or not exists (
      select from public.project_comments where thread_id = new.thread_id and id <> new.id
        and user_id <> member.uid and created_at > member.wrote_at
    ) then
      perform private.mail_owner(member.uid, 'comment',
        facts || jsonb_build_object('projectId', new.project_id, 'commentId', new.id));
    end if;
  end loop;
  return null;
end $$;
