-- An approved expense keeps its receipt, too, when the account of whoever had it is erased: the production has paid it.
create or replace function private.leave_agreed_costs() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.project_time_costs where old.id in (crew_uid, owner_uid)
    and (status <> 'approved' or not exists (select from auth.users where id in (crew_uid, owner_uid)));
  delete from public.submitted_expenses where old.id in (crew_uid, owner_uid)
    and (status not in ('approved', 'reimbursed') or not exists (select from auth.users where id in (crew_uid, owner_uid)));
  return null;
end $$;

create or replace function private.heir_of(file storage.objects, person uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select case file.bucket_id
    when 'project-assets' then private.project_of_others(file, person)
    when 'contract-uploads' then (
      select private.keeper_of(known, person) from public.contracts as known
      where file.version = any (scan_versions) limit 1)
    when 'receipts' then (
      select account.id from public.submitted_expenses join auth.users as account on account.id = owner_uid
      where crew_uid = person and receipt_version = file.version and status in ('approved', 'reimbursed') limit 1)
    end
$$;
