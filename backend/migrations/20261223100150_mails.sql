-- Mails wait here until the server words and sends them: `details` fill the blanks of their text.
create table private.mails (
  id bigint generated always as identity primary key,
  recipient text not null,
  kind text not null,
  language text not null,
  details jsonb not null default '{}',
  tries int not null default 0,
  next_try_at timestamptz not null default now(),
  created_at timestamptz not null default now()
);

-- So that nobody changes how an account is entered without its owner hearing of it.
create function private.mail_owner(owner uuid, kind text, details jsonb default '{}') returns void
language sql security definer set search_path = '' as $$
  insert into private.mails (recipient, kind, language, details)
  select person.email, kind,
    case when coalesce(preferences.locale, person.raw_user_meta_data ->> 'locale') ilike 'de%' then 'de' else 'en' end,
    details
  from auth.users as person left join public.user_preferences as preferences on preferences.id = person.id
  where person.id = owner
$$;
revoke execute on function private.mail_owner from public;
