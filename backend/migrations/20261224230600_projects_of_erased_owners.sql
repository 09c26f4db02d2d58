-- With an account the note goes who owned its projects. What others had there stays theirs: signed contracts and files.
-- Whoever registered such a project anew would read them.
create or replace function private.keep_project_owner() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' then
    if (new.project_id, new.owner_uid) is distinct from (old.project_id, old.owner_uid) then
      perform private.refuse(403, 'owner_is_fixed', 'A project keeps its owner.');
    end if;
    return new;
  end if;
  insert into private.project_owners values (new.project_id, new.owner_uid) on conflict do nothing;
  if found and (
    exists (select from public.contracts where project_id = new.project_id and creator_uid <> new.owner_uid)
    or exists (select from storage.objects where bucket_id = 'project-assets'
      and starts_with(name, new.project_id || '/') and owner_id is distinct from new.owner_uid::text)
  ) or new.owner_uid <> (select owner_uid from private.project_owners where project_id = new.project_id) then
    perform private.refuse(403, 'project_taken', 'This project belongs to somebody else.');
  end if;
  return new;
end $$;
