-- Each timesheet of somebody has its own week in a project, and whoever answers to a week names the version that they
-- have read: only these procedures write here.
alter table public.project_time_costs
  add column timesheet_id text not null default '' check (length(timesheet_id) <= 200),
  add column version integer not null default 1,
  drop constraint project_time_costs_project_id_crew_uid_week_start_key,
  add constraint project_time_costs_one_per_timesheet unique (project_id, crew_uid, week_start, timesheet_id),
  drop constraint project_time_costs_status_check,
  add constraint project_time_costs_status_check check (status in ('submitted', 'approved', 'rejected', 'withdrawn'));

revoke update on public.project_time_costs from authenticated;
drop policy "owners review" on public.project_time_costs;
drop trigger keep_approved on public.project_time_costs;
drop function private.keep_approved_weeks;
drop function public.submit_time_costs(text, date, jsonb, jsonb);

-- A week pays what its days pay, whatever sum came with them.
create function private.sum_up_week(summary jsonb, entries jsonb) returns jsonb
language sql immutable set search_path = '' as $$
  select case when jsonb_array_length(entries) = 0 then summary
    else summary || (select jsonb_build_object('earnings', round(coalesce(sum((day ->> 'earnings')::numeric), 0), 2))
                     from jsonb_array_elements(entries) as day) end
$$;

create function private.refuse_changed_week() returns void
language sql set search_path = '' as $$
  select private.refuse(409, 'week_has_changed', 'This week has changed since you read it. Look at it again.')
$$;

-- Hands in the week of one or more timesheets, or hands it in again: all of them, or none. Each names the version that
-- its device knows, null for none, so that no device replaces what another one has handed in.
create function public.submit_time_costs(project text, week date, sheets jsonb)
returns setof public.project_time_costs
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := auth.uid();
  sheet jsonb;
  known public.project_time_costs;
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
  for sheet in select * from jsonb_array_elements(sheets) loop
    -- Weeks from before timesheets were told apart belong to the first one that hands them in again.
    select * into known from public.project_time_costs
    where project_id = project and crew_uid = me and week_start = week and timesheet_id in (sheet ->> 'timesheet_id', '')
    order by timesheet_id desc limit 1 for update;
    if known.status = 'approved' then
      perform private.refuse(403, 'week_is_approved', 'This week is approved. Only the owner of the project can return it.');
    elsif known.timesheet_id <> '' and known.version is distinct from (sheet ->> 'read_version')::integer then
      perform private.refuse_changed_week();
    end if;
    return query
      insert into public.project_time_costs as week_row
        (id, project_id, project_name, crew_uid, owner_uid, week_start, timesheet_id, summary, entries)
      select coalesce(known.id, gen_random_uuid()), project_id, project_name, me, owner_uid, week, sheet ->> 'timesheet_id',
        private.sum_up_week(sheet -> 'summary', sheet -> 'entries'), sheet -> 'entries'
      from public.projects where project_id = project
      on conflict (id) do update
      set (project_name, timesheet_id, status, version, rejection_reason, submitted_at, approved_at, summary, entries,
          original_summary, original_entries, adjustment_note, producer_adjusted_at, producer_adjusted_by, updated_at)
        = (excluded.project_name, excluded.timesheet_id, 'submitted', week_row.version + 1, null, now(), null,
          excluded.summary, excluded.entries, null, null, null, null, null, clock_timestamp())
      returning *;
  end loop;
exception when unique_violation then
  perform private.refuse_changed_week(); -- another device was faster
end $$;

-- Takes a week back that nobody has answered yet: until it is handed in again, there is nothing to approve.
create function public.take_back_time_costs(week_id uuid, read_version integer)
returns setof public.project_time_costs
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  return query
    update public.project_time_costs
    set status = 'withdrawn', version = version + 1, updated_at = clock_timestamp(),
      summary = coalesce(original_summary, summary), entries = coalesce(original_entries, entries),
      original_summary = null, original_entries = null, adjustment_note = null
    where id = week_id and crew_uid = auth.uid() and version = read_version and status = 'submitted'
    returning *;
  if not found then
    perform private.refuse_changed_week();
  end if;
end $$;

-- What the owner of a project says to a week: "approved", "rejected", or nothing yet, with other figures if they want.
-- An approved week is what both sides agreed on: it can be returned, but nobody changes it.
create function public.review_time_costs(
  week_id uuid, read_version integer, new_status text default null, reason text default null, adjusted jsonb default null)
returns setof public.project_time_costs
language plpgsql security definer set search_path = '' as $$
declare
  known public.project_time_costs;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  select * into known from public.project_time_costs where id = week_id and owner_uid = auth.uid() for update;
  if known.id is null or new_status not in ('approved', 'rejected') then
    perform private.refuse(404, 'no_week', 'There is no such week on your projects.');
  elsif known.version <> read_version or known.status = 'withdrawn' then
    perform private.refuse_changed_week();
  elsif known.status = 'approved' and new_status is distinct from 'rejected' then
    perform private.refuse(403, 'week_is_approved', 'This week is approved. Return it before it changes.');
  end if;
  if new_status = 'rejected' then
    -- What the crew member handed in is what they correct.
    known.summary := coalesce(known.original_summary, known.summary);
    known.entries := coalesce(known.original_entries, known.entries);
    known.original_summary := null;
    known.original_entries := null;
    known.adjustment_note := null;
  elsif adjusted is not null then
    known.original_summary := coalesce(known.original_summary, known.summary);
    known.original_entries := coalesce(known.original_entries, known.entries);
    known.entries := coalesce(adjusted -> 'entries', known.entries);
    known.summary := private.sum_up_week(coalesce(adjusted -> 'summary', known.summary), known.entries);
    known.adjustment_note := coalesce(adjusted ->> 'note', known.adjustment_note);
    known.producer_adjusted_at := now();
    known.producer_adjusted_by := auth.uid();
  end if;
  return query
    update public.project_time_costs
    set (status, version, rejection_reason, approved_at, summary, entries, original_summary, original_entries,
        adjustment_note, producer_adjusted_at, producer_adjusted_by, updated_at)
      = (coalesce(new_status, known.status), known.version + 1,
        case coalesce(new_status, known.status) when 'rejected' then coalesce(reason, known.rejection_reason) end,
        case when new_status = 'approved' then now() end, known.summary, known.entries, known.original_summary,
        known.original_entries, known.adjustment_note, known.producer_adjusted_at, known.producer_adjusted_by,
        clock_timestamp())
    where id = week_id
    returning *;
end $$;

revoke execute on function private.sum_up_week, private.refuse_changed_week, public.submit_time_costs,
  public.take_back_time_costs, public.review_time_costs from public;
grant execute on function public.submit_time_costs, public.take_back_time_costs, public.review_time_costs to authenticated;
