-- A device that hasn't heard of a withdrawal yet would otherwise fill the emptied cloud again. The lock lets a withdrawal
-- wait for files that just arrive, so that it erases them too.
create function private.demand_consent_to_files() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform from public.user_consents
  where uid = auth.uid() and consent_type = 'cloud_sync' and withdrawn_at is null for share;
  if not found then
    perform private.refuse(403, 'consent_required', 'consent_required');
  end if;
  return new;
end $$;
revoke execute on function private.demand_consent_to_files from public;

create trigger demand_consent before insert or update on storage.objects
  for each row when (auth.uid() is not null and new.bucket_id in (
    'backups', 'condition-sheets', 'contact-pictures', 'damage-report-photos', 'gear-pictures', 'invoice-papers',
    'project-assets', 'project-documents', 'receipts', 'subrental-documents'))
  execute function private.demand_consent_to_files();
