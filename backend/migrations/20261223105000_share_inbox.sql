-- Files that people shared into the application, until they have found their place. Nobody else sees them.
insert into storage.buckets (id, name, file_size_limit)
values ('share-inbox', 'share-inbox', 25 * 1024 * 1024);
create policy "own shared files" on storage.objects to authenticated
  using (bucket_id = 'share-inbox' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'share-inbox' and (storage.foldername(name))[1] = (select auth.uid())::text);
