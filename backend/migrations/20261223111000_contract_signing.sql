-- Links under which a contract is read and signed without an account. The server can't read people's own contracts:
-- a link carries a copy of what is to be signed, until it ends. Whoever holds the token still has to know the
-- contractor's postal code, or a password, so the server keeps only hashes of token and password.
create table public.contract_signing_links (
  id uuid primary key default gen_random_uuid(),
  created_by uuid not null default auth.uid() references auth.users on delete cascade,
  contract_id text not null check (length(contract_id) <= 200),
  project_id text not null check (length(project_id) <= 200),
  email text not null check (length(email) between 3 and 320 and email = lower(trim(email))),
  token_hash text not null unique check (length(token_hash) = 64),
  password_hash text check (length(password_hash) = 64),
  contract jsonb check (octet_length(contract::text) <= 2000000),
  -- Of what the contract says: its signature stands for nothing else.
  content_hash text not null check (length(content_hash) = 64),
  created_at timestamptz not null default now(),
  expires_at timestamptz not null,
  ended text check (ended in ('withdrawn', 'changed')),
  wrong_tries int not null default 0,
  locked_until timestamptz,
  signature jsonb,
  check (contract is null or password_hash is not null
    or coalesce(contract #>> '{formData,contractor,zip}', '') ~ '[0-9A-Za-z]')
);
create index on public.contract_signing_links (created_by, project_id);
call private.register_table('contract_signing_links', owner_column => 'created_by');
grant select (id, created_by, contract_id, project_id, email, contract, content_hash, created_at, expires_at, ended, locked_until, signature),
  insert (contract_id, project_id, email, token_hash, password_hash, contract, content_hash, expires_at),
  update (ended), delete
  on public.contract_signing_links to authenticated;
create policy "senders see their links" on public.contract_signing_links for select to authenticated
  using (created_by = (select auth.uid()));
create policy "senders make links" on public.contract_signing_links for insert to authenticated
  with check (created_by = (select auth.uid()) and (select private.has_consented('cloud_sync')));
create policy "senders end links" on public.contract_signing_links for update to authenticated
  using (created_by = (select auth.uid())) with check (created_by = (select auth.uid()));
create policy "senders remove links" on public.contract_signing_links for delete to authenticated
  using (created_by = (select auth.uid()));

-- An ended link never opens again, and what it carried is gone.
create function private.end_signing_link() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.ended := coalesce(old.ended, new.ended);
  new.contract := null;
  return new;
end $$;
create trigger end_signing_link before update of ended on public.contract_signing_links
  for each row when (new.ended is not null or old.ended is not null) execute function private.end_signing_link();

create function private.plain_postal_code(written text) returns text
language sql immutable set search_path = '' as $$
  select regexp_replace(upper(coalesce(written, '')), '[^0-9A-Z]', '', 'g')
$$;

-- Answers {state}, and the contract only where it is "open". Each fifth wrong answer locks the link, at first for a
-- quarter of an hour and each time for twice as long. Whoever only looks gives no answers and counts as no try.
create function public.check_signing_link(link_token_hash text, postal_code text default null, link_password_hash text default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  link public.contract_signing_links;
  known_code text;
  wrong int;
begin
  -- Of many guesses sent at once each waits for the one before it.
  select * into link from public.contract_signing_links where token_hash = link_token_hash for update;
  if link.id is null then return '{"state": "missing"}'; end if;
  if link.ended is not null then return jsonb_build_object('state', link.ended); end if;
  if link.signature is not null then return '{"state": "signed"}'; end if;
  if link.expires_at <= now() then return '{"state": "expired"}'; end if;
  if link.locked_until > now() then
    return jsonb_build_object('state', 'locked', 'seconds', ceil(extract(epoch from link.locked_until - now())));
  end if;
  known_code := private.plain_postal_code(link.contract #>> '{formData,contractor,zip}');
  if postal_code is null and link_password_hash is null then
    return jsonb_build_object('state', 'closed', 'requiresPostalCode', known_code <> '',
      'requiresPassword', link.password_hash is not null);
  end if;
  if (known_code = '' or known_code = private.plain_postal_code(postal_code))
    and (link.password_hash is null or link.password_hash is not distinct from link_password_hash) then
    update public.contract_signing_links set wrong_tries = 0, locked_until = null where id = link.id;
    return jsonb_build_object('state', 'open', 'linkId', link.id, 'contract', link.contract, 'expiresAt', link.expires_at);
  end if;
  wrong := link.wrong_tries + 1;
  update public.contract_signing_links
  set wrong_tries = wrong,
    locked_until = case when wrong % 5 = 0 then now() + interval '15 minutes' * power(2, least(wrong / 5 - 1, 10)) end
  where id = link.id
  returning locked_until into link.locked_until;
  if link.locked_until is null then return '{"state": "wrong"}'; end if;
  return jsonb_build_object('state', 'locked', 'seconds', ceil(extract(epoch from link.locked_until - now())));
end $$;

-- Takes the one signature of a link. Its time and what it stands for come from here, not from the signer's device.
create function public.sign_by_link(
  link_token_hash text, postal_code text, link_password_hash text, signer_email text, signer_signature jsonb
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  checked jsonb := public.check_signing_link(link_token_hash, coalesce(postal_code, ''), link_password_hash);
  signed jsonb;
begin
  if checked ->> 'state' <> 'open' then return checked; end if;
  update public.contract_signing_links
  set signature = signer_signature || jsonb_build_object('contentHash', content_hash,
    'signedAt', to_char(now() at time zone 'utc', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'))
  where token_hash = link_token_hash and email = lower(trim(signer_email))
  returning signature into signed;
  if signed is null then return '{"state": "other_address"}'; end if;
  return jsonb_build_object('state', 'open', 'signature', signed);
end $$;

revoke execute on function private.end_signing_link, private.plain_postal_code, public.check_signing_link, public.sign_by_link
  from public;
grant execute on function public.check_signing_link, public.sign_by_link to service_role;
alter publication supabase_realtime add table public.contract_signing_links;
