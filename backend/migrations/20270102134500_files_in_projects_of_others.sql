-- Files that somebody has added to a project of others stay there when their account is erased, as the files of its owner:
-- a production would have lost scripts and permits of whoever had left.
create function private.project_of_others(file storage.objects, person uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select owner_uid from private.project_owners
  where file.bucket_id = 'project-assets' and project_id = split_part(file.name, '/', 1) and owner_uid <> person
$$;
revoke execute on function private.project_of_others from public;

create or replace function public.list_files_of(owner uuid) returns table (bucket text, name text)
language sql stable security definer set search_path = '' as $$
  select bucket_id, name from storage.objects as file
  where owner_id = owner::text and private.project_of_others(file, owner) is null
  order by name limit 1000
$$;

create or replace function public.erase_account(owner uuid) returns void
language sql security definer set search_path = '' as $$
  update storage.objects as file set owner_id = private.project_of_others(file, owner)
  where owner_id = owner::text and private.project_of_others(file, owner) is not null
    and exists (select from private.deletions where uid = owner);
  delete from auth.users where id in (select uid from private.deletions where uid = owner);
  delete from private.call_sheets as sheet
  where published_by is null and not (is_by_member and private.is_sheet_of_project(sheet));
$$;
