-- Keys of outside accounting services for the owner's other devices. The browser has encrypted them with a password that
-- never comes here.
create table public.billing_credentials (
  user_id uuid not null references auth.users on delete cascade,
  provider text not null check (provider in ('lexware', 'sevdesk')),
  encrypted_data jsonb not null check (pg_column_size(encrypted_data) <= 20000),
  updated_at timestamptz not null default now(),
  primary key (user_id, provider)
);
-- The same for bank and tax data of older versions.
create table public.user_profile_credentials (
  user_id uuid not null references auth.users on delete cascade,
  provider text not null default 'profile_financials' check (provider = 'profile_financials'),
  encrypted_data jsonb not null check (pg_column_size(encrypted_data) <= 20000),
  updated_at timestamptz not null default now(),
  primary key (user_id, provider)
);
call private.register_table('billing_credentials', owner_column => 'user_id');
call private.register_table('user_profile_credentials', owner_column => 'user_id');
grant select, insert, update, delete on public.billing_credentials, public.user_profile_credentials to authenticated;
create policy "own keys" on public.billing_credentials to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
create policy "own data" on public.user_profile_credentials to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

create function private.erase_credentials() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.billing_credentials where user_id = new.uid;
  delete from public.user_profile_credentials where user_id = new.uid;
  return null;
end $$;
create trigger erase_credentials after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.erase_credentials();
revoke execute on function private.erase_credentials from public;
