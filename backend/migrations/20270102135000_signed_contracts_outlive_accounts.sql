-- A contract that both sides have signed stays with the contractor and the production when the account of whoever wrote it
-- is erased, and so do its scans. It goes with the last of them.
alter table public.contracts drop constraint contracts_creator_uid_fkey;

-- One of those who keep it when somebody leaves; null where nobody does.
create function private.keeper_of(contract public.contracts, leaving uuid default null) returns uuid
language sql stable security definer set search_path = '' as $$
  select id from auth.users
  where (private.is_settled(contract) or contract.signed_versions <> '[]') and id is distinct from leaving
    and (id in (contract.creator_uid, contract.contractor_uid)
      or id in (select owner_uid from private.project_owners where project_id = contract.project_id))
  limit 1
$$;
revoke execute on function private.keeper_of from public;

create function private.leave_signed_contracts() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.contracts as known
  where not exists (select from auth.users where id = creator_uid) and private.keeper_of(known) is null;
  return null;
end $$;
revoke execute on function private.leave_signed_contracts from public;
-- Triggers run in the order of their names: those of references have forgotten by then who has left.
create trigger leave_signed_contracts after delete on auth.users
  for each row execute function private.leave_signed_contracts();

-- Who keeps a file of somebody whose account is erased; null where it goes, too.
create function private.heir_of(file storage.objects, person uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select case file.bucket_id
    when 'project-assets' then private.project_of_others(file, person)
    when 'contract-uploads' then (
      select private.keeper_of(known, person) from public.contracts as known
      where file.version = any (scan_versions) limit 1)
    end
$$;
revoke execute on function private.heir_of from public;

create or replace function public.list_files_of(owner uuid) returns table (bucket text, name text)
language sql stable security definer set search_path = '' as $$
  select bucket_id, name from storage.objects as file
  where owner_id = owner::text and private.heir_of(file, owner) is null
  order by name limit 1000
$$;

create or replace function public.erase_account(owner uuid) returns void
language sql security definer set search_path = '' as $$
  update storage.objects as file set owner_id = private.heir_of(file, owner)
  where owner_id = owner::text and private.heir_of(file, owner) is not null
    and exists (select from private.deletions where uid = owner);
  delete from auth.users where id in (select uid from private.deletions where uid = owner);
  delete from private.call_sheets as sheet
  where published_by is null and not (is_by_member and private.is_sheet_of_project(sheet));
$$;
