-- A proof of what was agreed to, which outlives the account: people read theirs, only functions write.
create table public.user_consents (
  id uuid primary key default gen_random_uuid(),
  uid uuid references auth.users on delete set null,
  consent_type text not null check (length(consent_type) between 1 and 40),
  granted_at timestamptz not null default now(),
  withdrawn_at timestamptz,
  withdrawal_reason text check (length(withdrawal_reason) <= 2000),
  privacy_policy_version text not null check (length(privacy_policy_version) <= 40),
  consent_text_hash text not null check (length(consent_text_hash) <= 100),
  consent_locale text not null check (consent_locale in ('en', 'de')),
  ip_truncated text,
  user_agent text
);
create index on public.user_consents (uid, consent_type, granted_at desc);
call private.register_table('user_consents', owner_column => 'uid');
grant select on public.user_consents to authenticated;
create policy "own consents" on public.user_consents for select to authenticated
  using (uid = (select auth.uid()));

-- The newest answer counts.
create function private.has_consented(consent text) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce((
    select withdrawn_at is null from public.user_consents
    where uid = auth.uid() and consent_type = consent order by granted_at desc limit 1
  ), false)
$$;
revoke execute on function private.has_consented from public;
grant execute on function private.has_consented to authenticated;

-- What a withdrawal erases stands with the tables that hold it, as triggers on `withdrawn_at`.
create function public.withdraw_my_consent(consent text, reason text default null) returns setof uuid
language sql security definer set search_path = '' as $$
  update public.user_consents set withdrawn_at = now(), withdrawal_reason = nullif(trim(reason), '')
  where private.may_act() and uid = auth.uid() and consent_type = consent and withdrawn_at is null
  returning id
$$;
revoke execute on function public.withdraw_my_consent from public;
grant execute on function public.withdraw_my_consent to authenticated;
