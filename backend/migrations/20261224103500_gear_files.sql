-- Photos of own gear, <owner>/<item>/<photo>, and scans of signed condition sheets, <owner>/<sheet>.
insert into storage.buckets (id, name, file_size_limit, allowed_mime_types)
values
  ('gear-pictures', 'gear-pictures', 5 * 1024 * 1024, '{image/jpeg, image/png, image/webp}'),
  ('condition-sheets', 'condition-sheets', 25 * 1024 * 1024,
    '{application/pdf, image/jpeg, image/png, image/webp}');
create policy "own gear files" on storage.objects to authenticated
  using (bucket_id in ('gear-pictures', 'condition-sheets')
    and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id in ('gear-pictures', 'condition-sheets')
    and (storage.foldername(name))[1] = (select auth.uid())::text);
