-- Copies of projects, and of records that two devices changed at the same time. What is sensitive in them is encrypted.
insert into storage.buckets (id, name, file_size_limit, allowed_mime_types)
values ('backups', 'backups', 50 * 1024 * 1024, '{application/gzip, application/json}');
create policy "own backups" on storage.objects to authenticated
  using (bucket_id = 'backups' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'backups' and (storage.foldername(name))[1] = (select auth.uid())::text);
