-- Private addresses to which people forward the invoices of their suppliers.
create table public.einvoice_inboxes (
  owner_id uuid primary key references auth.users on delete cascade,
  -- What stands before the "@". Whoever knows it can write there.
  local_part text not null unique check (local_part ~ '^belege-[0-9a-f]{32}$'),
  updated_at timestamptz not null default now()
);
call private.register_table('einvoice_inboxes', owner_column => 'owner_id');
grant select on public.einvoice_inboxes to authenticated;
create policy "own inbox" on public.einvoice_inboxes for select to authenticated
  using (owner_id = (select auth.uid()));

-- What arrived there, until a device has made drafts of it.
create table public.einvoice_mails (
  id uuid primary key,
  owner_id uuid not null references auth.users on delete cascade,
  -- Of the whole mail: services deliver one twice when an answer was lost.
  content_hash text not null check (length(content_hash) = 64),
  sender text not null default '' check (length(sender) <= 320),
  subject text not null default '' check (length(subject) <= 500),
  -- [{name, type, size}]; they lie in the bucket: <owner>/<mail>/<place in this list>
  files jsonb not null default '[]' check (jsonb_typeof(files) = 'array'),
  received_at timestamptz not null default now(),
  taken_at timestamptz,
  unique (owner_id, content_hash)
);
create index on public.einvoice_mails (owner_id, received_at);
call private.register_table('einvoice_mails', owner_column => 'owner_id');
grant select, update (taken_at) on public.einvoice_mails to authenticated;
create policy "own mails" on public.einvoice_mails for select to authenticated using (owner_id = (select auth.uid()));
create policy "take a mail" on public.einvoice_mails for update to authenticated
  using (owner_id = (select auth.uid())) with check (owner_id = (select auth.uid()));

insert into storage.buckets (id, name, file_size_limit) values ('einvoice-mails', 'einvoice-mails', 25 * 1024 * 1024);
create policy "own mailed files" on storage.objects to authenticated
  using (bucket_id = 'einvoice-mails' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'einvoice-mails' and (storage.foldername(name))[1] = (select auth.uid())::text);

-- The caller's address, made at the first call. A new one takes its place: then the old one no longer receives.
create function private.open_einvoice_inbox(renew boolean) returns text
language plpgsql security definer set search_path = '' as $$
declare
  address text;
begin
  if not private.may_act() then
    perform private.refuse(401, 'session_not_found', 'Sign in first.');
  elsif not private.has_consented('cloud_sync') then
    perform private.refuse(403, 'CONSENT_REQUIRED', 'Cloud sync is off: the server keeps no mails of this account.');
  end if;
  if renew then
    delete from public.einvoice_inboxes where owner_id = auth.uid();
  end if;
  insert into public.einvoice_inboxes (owner_id, local_part)
  values (auth.uid(), 'belege-' || replace(gen_random_uuid()::text, '-', ''))
  on conflict (owner_id) do nothing;
  select local_part into address from public.einvoice_inboxes where owner_id = auth.uid();
  return address;
end $$;
create function public.get_einvoice_inbox() returns text
language sql security definer set search_path = '' as $$ select private.open_einvoice_inbox(false) $$;
create function public.rotate_einvoice_inbox() returns text
language sql security definer set search_path = '' as $$ select private.open_einvoice_inbox(true) $$;

-- Whose an address is, and whether they take one more mail. Nothing for an address that nobody has, or no longer.
create function public.find_einvoice_inbox(address text, mail_hash text)
returns table (owner uuid, mails_today int, is_known boolean)
language sql stable security definer set search_path = '' as $$
  select inbox.owner_id,
    (select count(*)::int from public.einvoice_mails as mail
      where mail.owner_id = inbox.owner_id and mail.received_at > now() - interval '1 day'),
    exists (select from public.einvoice_mails as mail
      where mail.owner_id = inbox.owner_id and mail.content_hash = mail_hash)
  from public.einvoice_inboxes as inbox
  where inbox.local_part = address and coalesce((
    select withdrawn_at is null from public.user_consents
    where uid = inbox.owner_id and consent_type = 'cloud_sync' order by granted_at desc limit 1
  ), false)
$$;

-- Answers false for a mail that has arrived twice at once. Its files are the owner's from now on, and go with the account.
create function public.keep_einvoice_mail(mail jsonb) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  folder text := (mail ->> 'owner_id') || '/' || (mail ->> 'id') || '/';
begin
  insert into public.einvoice_mails (id, owner_id, content_hash, sender, subject, files)
  select id, owner_id, content_hash, sender, subject, files
  from jsonb_populate_record(null::public.einvoice_mails, mail)
  on conflict (owner_id, content_hash) do nothing;
  if not found then
    return false;
  end if;
  update storage.objects set owner_id = mail ->> 'owner_id'
  where bucket_id = 'einvoice-mails' and starts_with(name, folder);
  return true;
end $$;

create function private.erase_einvoice_mails() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.einvoice_mails where owner_id = new.uid;
  delete from public.einvoice_inboxes where owner_id = new.uid;
  return null;
end $$;
create trigger erase_einvoice_mails after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.erase_einvoice_mails();

revoke execute on function private.open_einvoice_inbox, private.erase_einvoice_mails, public.get_einvoice_inbox,
  public.rotate_einvoice_inbox, public.find_einvoice_inbox, public.keep_einvoice_mail from public;
grant execute on function public.get_einvoice_inbox, public.rotate_einvoice_inbox to authenticated;
grant execute on function public.find_einvoice_inbox, public.keep_einvoice_mail to service_role;
