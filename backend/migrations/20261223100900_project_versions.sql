-- Saved versions of projects are rows of the type "projectVersions". They go with the entry that names them.

create function private.drop_unnamed_versions() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.sync_entities as version
  where version.uid = new.uid and version.type = 'projectVersions' and version.project_id = new.entity_id
    and not coalesce(new.data -> 'versionHistory' @> jsonb_build_array(
      jsonb_build_object('snapshotRow', version.entity_id)), false);
  return null;
end $$;
create trigger drop_unnamed_versions after insert or update on public.sync_entities
  for each row when (new.type = 'projects' and (new.deleted or jsonb_typeof(new.data) = 'object'))
  execute function private.drop_unnamed_versions();
