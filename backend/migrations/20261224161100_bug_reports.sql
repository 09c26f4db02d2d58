-- Faults and wishes, also from people without an account. Only the server reads them. Who wrote one, and its pictures,
-- stand in the mail alone.
create table public.bug_reports (
  id uuid primary key,
  created_at timestamptz not null default now(),
  kind text not null check (kind in ('fault', 'wish')),
  subject text not null check (length(subject) <= 200),
  description text not null check (length(description) <= 20000),
  steps_to_reproduce text check (length(steps_to_reproduce) <= 20000),
  system_info jsonb not null default '{}' check (pg_column_size(system_info) <= 20000),
  recent_reports jsonb not null default '[]' check (pg_column_size(recent_reports) <= 200000),
  screenshot_count int not null default 0
);
call private.register_table('bug_reports', anybody_may => '{}');

-- One that arrives twice, since its answer got lost on the way, counts once. Answers false when there are too many.
create function public.receive_bug_report(report jsonb, sender_address text, recipient text, mail jsonb, files jsonb)
returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  if exists (select from public.bug_reports where id = (report ->> 'id')::uuid) then
    return true;
  end if;
  if private.count_try(concat('bug reports from ', sender_address), 10, 3600) > 0
    or private.count_try('bug reports', 200, 3600) > 0 then
    return false;
  end if;
  insert into public.bug_reports
    (id, kind, subject, description, steps_to_reproduce, system_info, recent_reports, screenshot_count)
  select id, kind, subject, description, steps_to_reproduce, system_info, recent_reports, screenshot_count
  from jsonb_populate_record(null::public.bug_reports, report)
  on conflict (id) do nothing;
  if found and recipient is not null then
    insert into private.mails (recipient, kind, language, details, attachments)
    values (receive_bug_report.recipient, 'notification', 'en', mail, files);
  end if;
  return true;
end $$;
revoke execute on function public.receive_bug_report from public;
grant execute on function public.receive_bug_report to service_role;
