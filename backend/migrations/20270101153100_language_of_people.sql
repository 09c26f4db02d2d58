-- The language in which the server writes to somebody: chosen in their settings, else when they signed up, else what a
-- browser asks for.
create function private.language_of(person uuid, asked_for text default null) returns text
language sql stable security definer set search_path = '' as $$
  select case when coalesce(
    (select locale from public.user_preferences where id = person),
    (select raw_user_meta_data ->> 'locale' from auth.users where id = person),
    asked_for
  ) ilike 'de%' then 'de' else 'en' end
$$;
revoke execute on function private.language_of from public;

create or replace function private.my_language() returns text
language sql stable security definer set search_path = '' as $$
  select private.language_of(auth.uid())
$$;

create or replace function private.mail_owner(owner uuid, kind text, details jsonb default '{}') returns void
language plpgsql security definer set search_path = '' as $$
declare
  address text := (select email from auth.users where id = owner);
  news_kind text := case when kind in ('quoteAccepted', 'quoteDeclined') then 'quotes'
    when kind in ('comment', 'mention') then 'comments' when kind = 'daysMoved' then 'days' end;
  stop_token text := case when news_kind is not null then public.take_news_mail_token(address, news_kind) end;
begin
  if address is null or news_kind is not null and stop_token is null then
    return;
  end if;
  insert into private.mails (recipient, kind, language, details, news_kind, stop_token)
  values (address, $2, private.language_of(owner), $3, news_kind, stop_token);
end $$;

create or replace function public.queue_notification_mail(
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
  -- Of somebody without an account only the sender's language is known.
  language := private.language_of(coalesce((select id from auth.users where email = lower($3)), $1));
  insert into private.mails (recipient, kind, language, details, news_kind, stop_token)
  values (recipient, 'notification', language, texts -> language, news_kind, stop_token);
  return true;
end $$;
