-- Costs that members of a project had for it and hand in to its owner: all that others see of somebody's expenses. The
-- expense itself stays on its owner's devices, which follow the status here.
create table public.submitted_expenses (
  id uuid primary key default gen_random_uuid(),
  expense_id text not null check (length(expense_id) between 1 and 200),
  project_id text not null check (length(project_id) <= 200),
  project_name text not null default '' check (length(project_name) <= 500),
  crew_uid uuid not null references auth.users on delete cascade,
  owner_uid uuid not null references auth.users on delete cascade,
  crew_name text not null default '' check (length(crew_name) <= 500),
  -- A draft was returned, or taken back, and has not been handed in again.
  status text not null default 'submitted' check (status in ('draft', 'submitted', 'approved', 'reimbursed')),
  -- Grows with each change; whoever answers names the one that they have read.
  version integer not null default 1,
  details jsonb not null default '{}' check (octet_length(details::text) <= 50000),
  -- The file in the folder of its owner in the bucket "receipts".
  receipt text check (receipt ~ '^[A-Za-z0-9_-]{1,200}\.[a-z0-9]{1,8}$'),
  -- As in an expense: {id, status, at, byUid}, the latest last.
  events jsonb not null default '[]' check (octet_length(events::text) <= 100000),
  updated_at timestamptz not null default now(),
  unique (crew_uid, expense_id)
);
create index on public.submitted_expenses (owner_uid);
call private.register_table('submitted_expenses', owner_column => 'crew_uid');

-- Only the procedures below write.
grant select on public.submitted_expenses to authenticated;
create policy "both sides read" on public.submitted_expenses for select to authenticated
  using (crew_uid = (select auth.uid()) or owner_uid = (select auth.uid()));
alter publication supabase_realtime add table public.submitted_expenses;

-- The receipt goes with what was handed in, and no further than that.
create policy "project owners read handed-in receipts" on storage.objects for select to authenticated
  using (bucket_id = 'receipts' and name in (
    select crew_uid::text || '/' || receipt from public.submitted_expenses
    where owner_uid = (select auth.uid()) and status <> 'draft'));

create function private.expense_event(status text) returns jsonb
language sql set search_path = '' as $$
  select jsonb_build_array(jsonb_build_object('id', gen_random_uuid(), 'status', status, 'byUid', auth.uid(),
    'at', to_char(clock_timestamp() at time zone 'utc', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"')))
$$;

-- Hands in an expense, or hands it in again after it was returned.
create function public.submit_expense(
  project text, expense text, expense_details jsonb, receipt_file text default null, sender text default '')
returns setof public.submitted_expenses
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  elsif not private.has_consented('cloud_sync') then
    raise exception 'consent_required' using errcode = '42501';
  elsif project not in (select private.my_projects()) then
    perform private.refuse(403, 'no_member', 'Only members of a project hand in costs there.');
  elsif private.owner_of(project) = auth.uid() then
    perform private.refuse(403, 'own_project', 'This project is your own: there is nobody to hand in to.');
  end if;
  return query
    insert into public.submitted_expenses as known
      (expense_id, project_id, project_name, crew_uid, owner_uid, crew_name, details, receipt, events)
    select expense, project_id, project_name, auth.uid(), owner_uid, left(sender, 500), expense_details, receipt_file,
      private.expense_event('submitted')
    from public.projects where project_id = project
    on conflict (crew_uid, expense_id) do update
    set (project_id, project_name, owner_uid, crew_name, status, version, details, receipt, events, updated_at)
      = (excluded.project_id, excluded.project_name, excluded.owner_uid, excluded.crew_name, 'submitted',
        known.version + 1, excluded.details, excluded.receipt,
        -- An answer that was lost on its way is asked for again: nothing has happened in between.
        case known.status when 'draft' then known.events || excluded.events else known.events end, clock_timestamp())
    where known.status in ('draft', 'submitted')
    returning *;
  if not found then
    perform private.refuse(403, 'expense_is_approved', 'This expense is approved. Only the owner of the project can return it.');
  end if;
end $$;

-- One step of what was handed in, by either side as far as it may take it.
create function public.move_submitted_expense(row_id uuid, read_version integer, new_status text)
returns setof public.submitted_expenses
language plpgsql security definer set search_path = '' as $$
declare
  known public.submitted_expenses;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  select * into known from public.submitted_expenses
  where id = row_id and auth.uid() in (crew_uid, owner_uid) for update;
  if known.id is null then
    perform private.refuse(404, 'no_expense', 'There is no such expense.');
  elsif known.version <> read_version then
    perform private.refuse(409, 'expense_has_changed', 'This expense has changed since you read it. Look at it again.');
  elsif not exists (
    select from (values
      ('submitted', 'approved', false), ('submitted', 'draft', true), ('approved', 'reimbursed', true),
      ('approved', 'submitted', false), ('reimbursed', 'approved', false)) as step (before, after, is_by_either)
    where before = known.status and after = new_status and (is_by_either or auth.uid() = known.owner_uid)
  ) then
    perform private.refuse(403, 'no_such_step', 'You can’t take this step.');
  end if;
  return query
    update public.submitted_expenses
    set (status, version, events, updated_at)
      = (new_status, version + 1, events || private.expense_event(new_status), clock_timestamp())
    where id = row_id
    returning *;
end $$;

revoke execute on function private.expense_event, public.submit_expense, public.move_submitted_expense from public;
grant execute on function public.submit_expense, public.move_submitted_expense to authenticated;
