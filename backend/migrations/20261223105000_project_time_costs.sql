-- Weeks of work that members of a project hand in to its owner: all that others see of somebody's timesheet.
create table public.project_time_costs (
  id uuid primary key default gen_random_uuid(),
  project_id text not null references public.projects on delete cascade,
  project_name text not null default '' check (length(project_name) <= 500),
  crew_uid uuid not null references auth.users on delete cascade,
  owner_uid uuid not null references auth.users on delete cascade,
  week_start date not null check (extract(isodow from week_start) = 1),
  status text not null default 'submitted' check (status in ('submitted', 'approved', 'rejected')),
  rejection_reason text check (length(rejection_reason) <= 2000),
  submitted_at timestamptz not null default now(),
  approved_at timestamptz,
  summary jsonb not null default '{}' check (octet_length(summary::text) <= 10000),
  entries jsonb not null default '[]' check (octet_length(entries::text) <= 100000),
  original_summary jsonb,
  original_entries jsonb,
  adjustment_note text check (length(adjustment_note) <= 2000),
  producer_adjusted_at timestamptz,
  producer_adjusted_by uuid references auth.users on delete set null,
  updated_at timestamptz not null default now(),
  unique (project_id, crew_uid, week_start)
);
create index on public.project_time_costs (owner_uid);
create index on public.project_time_costs (crew_uid);
call private.register_table('project_time_costs', owner_column => 'crew_uid');

grant select, update (status, rejection_reason, approved_at, summary, entries, original_summary, original_entries,
  adjustment_note, producer_adjusted_at, producer_adjusted_by, updated_at) on public.project_time_costs to authenticated;
create policy "both sides read" on public.project_time_costs for select to authenticated
  using (crew_uid = (select auth.uid()) or owner_uid = (select auth.uid()));
create policy "owners review" on public.project_time_costs for update to authenticated
  using (owner_uid = (select auth.uid())) with check (owner_uid = (select auth.uid()));
alter publication supabase_realtime add table public.project_time_costs;

-- An approved week is what both sides agreed on: it can be returned, but nobody changes its figures.
create function private.keep_approved_weeks() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is distinct from old.owner_uid then return new; end if;
  if old.status = 'approved' and (new.status = 'submitted' or (new.summary, new.entries) is distinct from (old.summary, old.entries)) then
    perform private.refuse(403, 'week_is_approved', 'This week is approved. Return it before it changes.');
  end if;
  if (new.summary, new.entries) is distinct from (old.summary, old.entries) then
    new.original_summary := coalesce(old.original_summary, old.summary);
    new.original_entries := coalesce(old.original_entries, old.entries);
    new.producer_adjusted_at := now();
    new.producer_adjusted_by := auth.uid();
  else
    new.original_summary := coalesce(old.original_summary, new.original_summary);
    new.original_entries := coalesce(old.original_entries, new.original_entries);
  end if;
  new.approved_at := case when new.status = 'approved' then coalesce(old.approved_at, now()) end;
  new.updated_at := now();
  return new;
end $$;
create trigger keep_approved before update on public.project_time_costs
  for each row execute function private.keep_approved_weeks();

-- Hands in a week, or hands it in again after it was returned or changed.
create function public.submit_time_costs(project text, week date, week_summary jsonb, week_entries jsonb)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := auth.uid();
  handed_in public.project_time_costs;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  elsif not private.has_consented('cloud_sync') then
    raise exception 'consent_required' using errcode = '42501';
  elsif project not in (select private.my_projects()) then
    perform private.refuse(403, 'no_member', 'Only members of a project hand in hours there.');
  elsif private.owner_of(project) = me then
    perform private.refuse(403, 'own_project', 'This project is your own: there is nobody to hand in to.');
  end if;
  insert into public.project_time_costs as known
    (project_id, project_name, crew_uid, owner_uid, week_start, summary, entries)
  select project_id, project_name, me, owner_uid, week, week_summary, week_entries
  from public.projects where project_id = project
  on conflict (project_id, crew_uid, week_start) do update
  set (project_name, status, rejection_reason, submitted_at, approved_at, summary, entries, original_summary,
      original_entries, adjustment_note, producer_adjusted_at, producer_adjusted_by, updated_at)
    = (excluded.project_name, 'submitted', null, now(), null, excluded.summary, excluded.entries, null, null, null, null, null, now())
  where known.status <> 'approved'
  returning * into handed_in;
  if handed_in.id is null then
    perform private.refuse(403, 'week_is_approved', 'This week is approved. Only the owner of the project can return it.');
  end if;
  return jsonb_build_object('id', handed_in.id, 'status', handed_in.status, 'submitted_at', handed_in.submitted_at);
end $$;
revoke execute on function public.submit_time_costs from public;
grant execute on function public.submit_time_costs to authenticated;
