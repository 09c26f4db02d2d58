-- Reports of shooting days, sent as links. Whoever has the address of one can read it; it names random ids and no
-- account, so the file itself says whose it is.
insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('shooting-reports', 'shooting-reports', true, 20 * 1024 * 1024, '{application/pdf}');
create policy "own shooting reports" on storage.objects to authenticated
  using (bucket_id = 'shooting-reports' and owner_id = (select auth.uid())::text)
  with check (bucket_id = 'shooting-reports' and owner_id = (select auth.uid())::text);
