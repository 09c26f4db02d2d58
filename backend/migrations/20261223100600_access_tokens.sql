-- Keys with which an AI assistant uses an account. People write these rows themselves, so the database fixes what a
-- key may be. Of the key itself only a hash is kept: SHA-256, in hexadecimal.
create table public.access_tokens (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  scope text not null check (scope = 'agent'),
  label text not null default '' check (length(label) <= 100),
  capability text not null default 'read' check (capability in ('read', 'write')),
  token_hash text not null unique check (token_hash ~ '^[0-9a-f]{64}$'),
  token_prefix text not null check (length(token_prefix) <= 16),
  expires_at timestamptz not null,
  revoked_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.access_tokens (user_id);
call private.register_table('access_tokens', owner_column => 'user_id');
grant select (id, user_id, scope, label, capability, token_prefix, expires_at, revoked_at, created_at, updated_at),
  insert (user_id, scope, label, capability, token_hash, token_prefix, expires_at),
  update (revoked_at) on public.access_tokens to authenticated;
create policy "own keys" on public.access_tokens for select to authenticated using (user_id = (select auth.uid()));
create policy "make a key" on public.access_tokens for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "revoke a key, once" on public.access_tokens for update to authenticated
  using (user_id = (select auth.uid()) and revoked_at is null)
  with check (user_id = (select auth.uid()) and revoked_at is not null);

create function private.stamp_access_token() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'INSERT' then
    if auth.uid() is not null then
      perform private.demand_fresh_proof();
    end if;
    -- The device counts on its own clock, which may be wrong.
    new.expires_at := least(new.expires_at, now() + interval '365 days');
    perform private.mail_owner(new.user_id, 'agentKeyCreated');
  elsif new.revoked_at is not null then
    new.revoked_at := now();
  end if;
  new.updated_at := now();
  return new;
end $$;
create trigger stamp before insert or update on public.access_tokens
  for each row execute function private.stamp_access_token();

create function private.revoke_keys() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.access_tokens set revoked_at = now() where user_id = new.uid and revoked_at is null;
  return null;
end $$;
create trigger revoke_keys after insert on private.deletions for each row execute function private.revoke_keys();

create function private.is_agent_key_valid(key uuid, owner uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.access_tokens
    where id = key and user_id = owner and revoked_at is null and expires_at > now()
  )
$$;

-- A valid key counts as a session. It proves no password, so it changes nothing about the account itself.
create or replace function private.may_act() returns boolean
language sql stable security definer set search_path = '' as $$
  select case when auth.jwt() ? 'agent_key'
    then private.is_agent_key_valid((auth.jwt() ->> 'agent_key')::uuid, auth.uid())
    else private.is_session_valid() end
$$;

-- Whose key this is, for the server that agents talk to.
create function public.find_agent_key(key_hash text) returns table (id uuid, user_id uuid, capability text)
language sql stable security definer set search_path = '' as $$
  select id, user_id, capability from public.access_tokens
  where token_hash = key_hash and private.is_agent_key_valid(id, user_id)
$$;

create function public.get_account_status() returns jsonb
language plpgsql stable set search_path = '' as $$
begin
  if not private.may_act() then return null; end if;
  if not private.has_consented('cloud_sync') then
    perform private.refuse(403, 'CONSENT_REQUIRED', 'Cloud sync is off: the server holds no data of this account.');
  end if;
  return (
    select jsonb_build_object(
      'connected', true,
      'email', profile.email,
      'display_name', profile.display_name,
      'access', (select capability from public.access_tokens where id = (auth.jwt() ->> 'agent_key')::uuid),
      'expires_at', (select expires_at from public.access_tokens where id = (auth.jwt() ->> 'agent_key')::uuid),
      'last_synced_at', (select max(updated_at) from public.sync_entities where uid = auth.uid()),
      'projects', (select count(*) from public.sync_entities where uid = auth.uid() and type = 'projects' and not deleted)
    )
    from public.profiles as profile where profile.id = auth.uid()
  );
end $$;

revoke execute on function private.is_agent_key_valid, public.find_agent_key, public.get_account_status from public;
grant execute on function public.get_account_status to authenticated;
grant execute on function public.find_agent_key to service_role;
