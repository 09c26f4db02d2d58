-- Tries at something secret. A row for each subject, such as "password ada@example.org 203.0.113.7".
create table private.tries (subject text primary key, times timestamptz[] not null);

-- Counts a try and answers 0, or else the seconds to wait. It comes before the secret is checked: of many guesses
-- sent at once only the first ones may count.
create function private.count_try(subject text, most int, seconds int) returns int
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  recent timestamptz[];
begin
  insert into private.tries as known values ($1, '{}')
  on conflict (subject) do update set times = known.times -- locks the row
  returning times into recent;
  recent := array(
    select tried from unnest(recent) as tried where tried > clock_timestamp() - make_interval(secs => $3) order by tried
  );
  if cardinality(recent) >= most then
    return ceil(extract(epoch from recent[1] - clock_timestamp()) + $3);
  end if;
  update private.tries set times = recent || clock_timestamp() where subject = $1;
  return 0;
end $$;

create function private.network_address() returns text
language sql stable set search_path = '' as $$
  select split_part(nullif(current_setting('request.headers', true), '')::json ->> 'x-forwarded-for', ',', 1)
$$;

-- Only tells how long the caller has to wait: the sign-in itself counts, by limits of its own.
create function public.check_auth_rate_limit(
  p_action text, p_identifier text, p_max_attempts int default null, p_lockout_seconds int default null
) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('allowed', remaining = 0, 'remaining_seconds', remaining)
  from (
    select coalesce(max(greatest(0, ceil(extract(epoch from times[1] - now()) + 900))), 0)::int as remaining
    from private.tries
    where p_action = 'signIn' and cardinality(times) >= 10
      and subject = concat_ws(' ', 'password', lower(trim(p_identifier)), private.network_address())
  ) as wait
$$;

create function public.reset_auth_rate_limit(p_action text, p_identifier text) returns void
language sql security definer set search_path = '' as $$
  delete from private.tries
  where private.may_act() and p_action = 'signIn' and lower(trim(p_identifier)) = auth.jwt() ->> 'email'
    and starts_with(subject, concat('password ', auth.jwt() ->> 'email', ' '))
$$;

create function public.revoke_my_session(session uuid) returns setof uuid
language sql security definer set search_path = '' as $$
  delete from auth.sessions where private.may_act() and user_id = auth.uid() and id = session returning id
$$;

create function public.revoke_my_other_sessions() returns setof uuid
language sql security definer set search_path = '' as $$
  delete from auth.sessions
  where private.may_act() and user_id = auth.uid() and id <> (auth.jwt() ->> 'session_id')::uuid
  returning id
$$;

create table private.recovery_codes (
  uid uuid not null references auth.users on delete cascade,
  hash text not null check (length(hash) between 40 and 100),
  primary key (uid, hash)
);

create function public.replace_my_recovery_codes(hashes text[]) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.demand_fresh_proof();
  if cardinality(hashes) > 20 then
    perform private.refuse(400, 'validation_failed', 'Too many recovery codes.');
  end if;
  delete from private.recovery_codes where uid = auth.uid();
  insert into private.recovery_codes select distinct auth.uid(), unnest(hashes);
  perform private.mail_owner(auth.uid(), 'recoveryCodesReplaced');
end $$;

create function public.count_my_recovery_codes() returns int
language sql stable security definer set search_path = '' as $$
  select case when private.may_act() then (select count(*)::int from private.recovery_codes where uid = auth.uid()) end
$$;

-- Only for the function that got the code itself: whoever read a hash here must not be able to use it.
-- Other sessions end: one that knows no more than the password would be let in with the factors gone.
create function public.use_recovery_code(owner uuid, session uuid, code_hash text) returns text
language plpgsql security definer set search_path = '' as $$
begin
  if private.count_try(concat('recovery ', owner), 10, 900) > 0 then return 'over_request_rate_limit'; end if;
  if not exists (select from auth.sessions where id = session and user_id = owner) then
    return 'session_not_found';
  end if;
  delete from private.recovery_codes where uid = owner and hash = code_hash;
  if not found then return 'recovery_code_wrong'; end if;
  delete from private.recovery_codes where uid = owner;
  delete from auth.mfa_factors where user_id = owner;
  delete from auth.sessions where user_id = owner and id <> session;
  delete from private.tries where subject = concat('recovery ', owner);
  perform private.mail_owner(owner, 'recoveryCodeUsed');
  return 'used';
end $$;

revoke execute on function private.count_try, public.check_auth_rate_limit, public.reset_auth_rate_limit,
  public.revoke_my_session, public.revoke_my_other_sessions, public.replace_my_recovery_codes,
  public.count_my_recovery_codes, public.use_recovery_code from public;
grant execute on function public.check_auth_rate_limit to anon, authenticated;
grant execute on function public.reset_auth_rate_limit, public.revoke_my_session, public.revoke_my_other_sessions,
  public.replace_my_recovery_codes, public.count_my_recovery_codes to authenticated;
grant execute on function public.use_recovery_code to service_role;
