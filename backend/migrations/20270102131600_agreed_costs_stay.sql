-- Approved hours and expenses stay with the other side when one of both deletes their account: a production has paid them,
-- and whoever worked has to be paid. Only with the second account they go, and so does at once what nobody has agreed to.
alter table public.project_time_costs
  drop constraint project_time_costs_crew_uid_fkey,
  drop constraint project_time_costs_owner_uid_fkey;
alter table public.submitted_expenses
  drop constraint submitted_expenses_crew_uid_fkey,
  drop constraint submitted_expenses_owner_uid_fkey;

create function private.leave_agreed_costs() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.project_time_costs where old.id in (crew_uid, owner_uid)
    and (status <> 'approved' or not exists (select from auth.users where id in (crew_uid, owner_uid)));
  delete from public.submitted_expenses where old.id in (crew_uid, owner_uid)
    and (status not in ('approved', 'reimbursed') or not exists (select from auth.users where id in (crew_uid, owner_uid)));
  -- Receipts are files of whoever had the expense, and went before.
  update public.submitted_expenses set receipt = null where crew_uid = old.id;
  return null;
end $$;
revoke execute on function private.leave_agreed_costs from public;
create trigger leave_agreed_costs after delete on auth.users
  for each row execute function private.leave_agreed_costs();
