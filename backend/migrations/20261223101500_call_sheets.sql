-- Published call sheets. Whoever has the address of one can read it, so their names are random, and only their owner
-- can list them.
insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('call-sheets', 'call-sheets', true, 20 * 1024 * 1024, '{application/pdf}');
create policy "own call sheets" on storage.objects to authenticated
  using (bucket_id = 'call-sheets' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'call-sheets' and (storage.foldername(name))[1] = (select auth.uid())::text);
