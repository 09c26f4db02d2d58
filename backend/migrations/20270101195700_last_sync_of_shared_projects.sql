-- Edits of a shared project leave no row of the person's own, so whoever works in such projects alone seemed not to
-- have synced for days. A colleague who writes later takes over the snapshot, but not the entry in the activity.
create or replace function public.get_account_status() returns jsonb
language plpgsql stable set search_path = '' as $$
begin
  if not private.may_act() then return null; end if;
  if not private.has_consented('cloud_sync') then
    perform private.refuse(403, 'CONSENT_REQUIRED', 'Cloud sync is off: the server holds no data of this account.');
  end if;
  return (
    select jsonb_build_object(
      'connected', true,
      'email', profile.email,
      'display_name', profile.display_name,
      'language', private.my_language(),
      'access', key.capability,
      'opens_records', key.opens_records,
      'expires_at', key.expires_at,
      'last_synced_at', greatest(
        (select max(updated_at) from public.sync_entities where uid = auth.uid()),
        (select max(updated_at) from public.project_snapshots where updated_by_uid = auth.uid()),
        (select max(updated_at) from public.project_budget_snapshots where updated_by_uid = auth.uid()),
        (select max(created_at) from public.project_activity_log where actor_uid = auth.uid() and project_id is not null)),
      'projects', (select count(*) from public.sync_entities where uid = auth.uid() and type = 'projects' and not deleted)
    )
    from public.profiles as profile
    left join public.access_tokens as key on key.id = (auth.jwt() ->> 'agent_key')::uuid
    where profile.id = auth.uid()
  );
end $$;
