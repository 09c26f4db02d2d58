-- Files that people share into the application reach their other devices in the same way as those of records.
drop trigger demand_consent on storage.objects;
create trigger demand_consent before insert or update on storage.objects
  for each row when (auth.uid() is not null and new.bucket_id in (
    'backups', 'condition-sheets', 'contact-pictures', 'damage-report-photos', 'gear-pictures', 'invoice-papers',
    'project-assets', 'project-documents', 'receipts', 'share-inbox', 'subrental-documents'))
  execute function private.demand_consent_to_files();
