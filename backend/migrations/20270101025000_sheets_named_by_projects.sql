-- What the crew opens stays with the project, also where its publisher never said that it belongs there, or withdraws
-- their consent to the cloud after they have left.

create function private.keep_call_sheet(sheet text, project text) returns void
language sql security definer set search_path = '' as $$
  insert into private.call_sheets as known (path, project_id, published_by, is_by_member)
  values (sheet, project, auth.uid(),
    project in (select private.my_projects_to_edit() except select private.my_own_projects()))
  on conflict (path) do update set project_id = excluded.project_id, is_by_member = excluded.is_by_member
  -- It stays with the project of others: the file is refused then, which every device can tell.
  where not (known.is_by_member and private.is_sheet_of_project(known))
$$;

create or replace function public.note_call_sheet(sheet text, project text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() or split_part(sheet, '/', 1) <> auth.uid()::text or greatest(length(sheet), length(project)) > 500 then
    perform private.refuse(403, 'not_published_by_you', 'Only whoever published a call sheet says what project it belongs to.');
  end if;
  perform private.keep_call_sheet(sheet, project);
end $$;

create function private.sheets_named_in(project jsonb) returns table (folder text, path text)
language sql immutable set search_path = '' as $$
  select distinct published ->> 'folder', concat(published ->> 'folder', '/', published ->> 'fileName', '.pdf')
  from jsonb_path_query(project, '$.callSheets[*].published ? (@.type() == "object")') as published
$$;

-- Whoever puts a sheet of their own into a shared project gives it to that project, whatever else they said of it. Others
-- could name any sheet.
create function private.keep_named_sheets() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'INSERT' or new.data -> 'callSheets' is distinct from old.data -> 'callSheets' then
    perform private.keep_call_sheet(path, new.project_id)
    from private.sheets_named_in(new.data) where folder = auth.uid()::text and length(path) <= 500;
  end if;
  return null;
end $$;
create trigger keep_named_sheets after insert or update of data on public.project_snapshots
  for each row execute function private.keep_named_sheets();

insert into private.call_sheets (path, project_id, published_by, is_by_member)
select distinct on (path) path, project_id, member.uid, member.role <> 'owner'
from public.project_snapshots join public.project_members as member using (project_id),
  private.sheets_named_in(data) as sheet
where folder = member.uid::text and member.role <> 'viewer'
on conflict do nothing;

-- A sheet says what project it belongs to before it is published.
create function private.is_noted_sheet(sheet text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from private.call_sheets where path = sheet)
$$;
drop policy "own call sheets" on storage.objects;
create policy "own call sheets" on storage.objects to authenticated
  using (bucket_id = 'call-sheets' and (storage.foldername(name))[1] = (select auth.uid())::text
    and not private.is_sheet_of_others(name))
  with check (bucket_id = 'call-sheets' and (storage.foldername(name))[1] = (select auth.uid())::text
    and private.is_noted_sheet(name) and not private.is_sheet_of_others(name));

-- What the caller published for a project that others plan too, and what they renewed for others.
create function private.is_sheet_for_others(sheet text) returns boolean
language sql stable security definer set search_path = '' as $$
  select split_part(sheet, '/', 1) <> auth.uid()::text or exists (
    select from private.call_sheets as known where path = sheet and private.is_sheet_of_project(known)
      and (is_by_member or project_id in (select private.my_own_projects())))
$$;

create or replace function public.list_my_synced_files() returns table (bucket text, name text)
language sql stable security definer set search_path = '' as $$
  select file.bucket_id, file.name from storage.objects as file
  where private.may_act() and case file.bucket_id
    when 'profile-pictures' then false
    when 'contract-uploads' then false
    when 'project-assets' then (storage.foldername(file.name))[1] in (select private.projects_planned_alone(auth.uid()))
    else file.owner_id = auth.uid()::text and not (file.bucket_id = 'receipts' and exists (
      select from public.submitted_expenses
      where crew_uid = auth.uid() and status <> 'draft' and crew_uid || '/' || receipt = file.name))
      and not (file.bucket_id = 'call-sheets' and private.is_sheet_for_others(file.name))
    end
  order by file.name limit 1000
$$;

revoke execute on function private.keep_call_sheet, private.sheets_named_in, private.keep_named_sheets,
  private.is_noted_sheet, private.is_sheet_for_others from public;
grant execute on function private.is_noted_sheet to authenticated;
