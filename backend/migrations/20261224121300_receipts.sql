-- Receipts of expenses: <owner>/<expense>.<ending>. They are read on the owner's other devices, and by nobody else.
insert into storage.buckets (id, name, file_size_limit, allowed_mime_types)
values ('receipts', 'receipts', 25 * 1024 * 1024,
  '{application/pdf, image/jpeg, image/png, image/webp, image/heic, image/gif, application/xml}');
create policy "own receipts" on storage.objects to authenticated
  using (bucket_id = 'receipts' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'receipts' and (storage.foldername(name))[1] = (select auth.uid())::text);
