-- Reports need no account, and whoever has one may ask which addresses have others: both are counted for each address in
-- the network, as sign-ins are.
create function private.limit_strangers(what text, most int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  wait int := private.count_try(concat_ws(' ', what, private.network_address()), most, 3600);
begin
  if wait > 0 then
    perform private.refuse(429, 'over_request_rate_limit',
      format('Too many attempts. Please wait %s min before trying again.', ceil(wait / 60.0)));
  end if;
end $$;

create function private.limit_reports() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.limit_strangers('reports from', 30);
  return new;
end $$;
create trigger limit_reports before insert on public.crash_reports
  for each row execute function private.limit_reports();

create or replace function public.get_public_profile_by_email(email_input text)
returns table (id uuid, display_name text, email text, photo_url text)
language plpgsql volatile security definer set search_path = '' as $$
begin
  if not private.may_act() then
    return;
  end if;
  perform private.limit_strangers('lookups from', 60);
  return query select profile.id, profile.display_name, profile.email, profile.photo_url
    from public.profiles as profile where profile.email = lower(trim(email_input));
end $$;
revoke execute on function private.limit_strangers, private.limit_reports from public;
