-- Mails that people cause on the way: an invitation, for example. Devices ask again when an answer was lost.
create table private.notification_mails (
  sender uuid not null references auth.users on delete cascade,
  client_token text not null check (length(client_token) between 1 and 100),
  created_at timestamptz not null default now(),
  primary key (sender, client_token)
);

-- Whoever writes a mail asks this: `texts` holds its subject and text by language, and the recipient's own decides,
-- else the sender's. Answers whether it is new.
create function public.queue_notification_mail(sender uuid, client_token text, recipient text, texts jsonb)
returns boolean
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
  insert into private.mails (recipient, kind, language, details) values (recipient, 'notification', language, texts -> language);
  return true;
end $$;
revoke execute on function public.queue_notification_mail from public;
grant execute on function public.queue_notification_mail to service_role;
