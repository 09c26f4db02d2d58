-- Who runs this installation reads what others write to it. The setting `ADMINS` names them. Their role stands in the
-- account, where everything that is for them alone reads it: a session keeps an older one for up to an hour.
create table private.admin_addresses (email text primary key);

create function private.is_admin() returns boolean
language sql stable security definer set search_path = '' as $$
  select private.may_act() and exists (
    select from auth.users where id = auth.uid() and raw_app_meta_data ->> 'role' = 'admin'
  )
$$;
create function private.demand_admin() returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_admin() then
    perform private.refuse(403, 'not_an_administrator', 'Only those who run this installation may see this.');
  end if;
end $$;

-- An address counts once it is confirmed: anybody can sign up with that of somebody else.
create function private.keep_admin_role() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.email_confirmed_at is not null
    and exists (select from private.admin_addresses where email = lower(new.email)) then
    new.raw_app_meta_data := coalesce(new.raw_app_meta_data, '{}') || '{"role": "admin"}';
  elsif new.raw_app_meta_data ->> 'role' = 'admin' then
    new.raw_app_meta_data := new.raw_app_meta_data - 'role';
  end if;
  return new;
end $$;
create trigger keep_admin_role before insert or update of email, email_confirmed_at on auth.users
  for each row execute function private.keep_admin_role();

create function private.set_admins(addresses text[]) returns void
language sql security definer set search_path = '' as $$
  delete from private.admin_addresses;
  insert into private.admin_addresses select distinct lower(address) from unnest(addresses) as address;
  update auth.users set email = email -- the trigger looks at the new list
  where raw_app_meta_data ->> 'role' = 'admin' or lower(email) in (select email from private.admin_addresses);
$$;

create function public.is_administrator() returns boolean
language sql stable security definer set search_path = '' as $$
  select case when private.may_act() then private.is_admin() end
$$;
revoke execute on function private.is_admin, private.demand_admin, private.keep_admin_role, private.set_admins,
  public.is_administrator from public;
grant execute on function private.is_admin, public.is_administrator to authenticated;

-- They delete a report once it is settled: it may say more of its writer than anybody needs to keep.
grant select, delete on public.bug_reports to authenticated;
create policy "administrators" on public.bug_reports to authenticated using ((select private.is_admin()));

create policy "administrators read" on public.runtime_feedback for select to authenticated
  using ((select private.is_admin()));
-- Not by a policy: people would accept their own.
create function public.review_runtime_feedback(feedback uuid, accepts boolean) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.demand_admin();
  update public.runtime_feedback set status = case when accepts then 'accepted' else 'declined' end
  where id = feedback;
end $$;
revoke execute on function public.review_runtime_feedback from public;
grant execute on function public.review_runtime_feedback to authenticated;
