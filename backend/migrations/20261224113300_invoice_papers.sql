-- The first PDF of each invoice, <owner>/<invoice>.pdf: what people download ever after. Nothing replaces it.
insert into storage.buckets (id, name, file_size_limit, allowed_mime_types)
values ('invoice-papers', 'invoice-papers', 10 * 1024 * 1024, '{application/pdf}');
create policy "read own invoice papers" on storage.objects for select to authenticated
  using (bucket_id = 'invoice-papers' and (storage.foldername(name))[1] = (select auth.uid())::text);
create policy "keep own invoice papers" on storage.objects for insert to authenticated
  with check (bucket_id = 'invoice-papers' and (storage.foldername(name))[1] = (select auth.uid())::text);
-- For a withdrawn consent.
create policy "erase own invoice papers" on storage.objects for delete to authenticated
  using (bucket_id = 'invoice-papers' and (storage.foldername(name))[1] = (select auth.uid())::text);
