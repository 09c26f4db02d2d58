-- People can do without mails that repeat what the bell tells them. What they learn by mail alone always comes.
alter table public.user_preferences add column email_notifications_enabled boolean not null default true;

create function public.wants_news_by_mail(address text) returns boolean
language sql stable security definer set search_path = '' as $$
  select not exists (
    select from auth.users as person join public.user_preferences as preferences on preferences.id = person.id
    where person.email = lower(address) and not preferences.email_notifications_enabled
  )
$$;
revoke execute on function public.wants_news_by_mail from public;
grant execute on function public.wants_news_by_mail to service_role;

create or replace function private.mail_owner(owner uuid, kind text, details jsonb default '{}') returns void
language sql security definer set search_path = '' as $$
  insert into private.mails (recipient, kind, language, details)
  select person.email, kind,
    case when coalesce(preferences.locale, person.raw_user_meta_data ->> 'locale') ilike 'de%' then 'de' else 'en' end,
    details
  from auth.users as person left join public.user_preferences as preferences on preferences.id = person.id
  where person.id = owner
    and (kind not in ('quoteAccepted', 'quoteDeclined') or public.wants_news_by_mail(person.email))
$$;
