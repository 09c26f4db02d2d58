-- What a withdrawn consent to sync erases, and what it leaves to others: the projects that they plan with this person,
-- whole, and the receipts that were handed in to them.

create function private.projects_planned_alone(owner uuid) returns setof text
language sql stable security definer set search_path = '' as $$
  select project_id from private.project_owners as own where owner_uid = owner and not exists (
    select from public.project_members as member where member.project_id = own.project_id and member.uid <> owner)
$$;
revoke execute on function private.projects_planned_alone from public;

create or replace function private.erase_synced_rows() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.projects where project_id in (select private.projects_planned_alone(new.uid));
  -- Scenes and shots of a shared project are rows of its owner.
  delete from public.sync_entities where uid = new.uid and (
    project_id is null or type not in (select known.type from private.sync_types as known where known.is_shared)
    or project_id not in (select project.project_id from public.projects as project where owner_uid = new.uid));
  return null;
end $$;

-- Some at a time. What a new bucket holds goes too, unless it is named here.
create function public.list_my_synced_files() returns table (bucket text, name text)
language sql stable security definer set search_path = '' as $$
  select file.bucket_id, file.name from storage.objects as file
  where private.may_act() and case file.bucket_id
    when 'profile-pictures' then false
    when 'contract-uploads' then false
    when 'project-assets' then (storage.foldername(file.name))[1] in (select private.projects_planned_alone(auth.uid()))
    else file.owner_id = auth.uid()::text and not (file.bucket_id = 'receipts' and exists (
      select from public.submitted_expenses
      where crew_uid = auth.uid() and status <> 'draft' and crew_uid || '/' || receipt = file.name))
    end
  order by file.name limit 1000
$$;
revoke execute on function public.list_my_synced_files from public;
grant execute on function public.list_my_synced_files to authenticated;
