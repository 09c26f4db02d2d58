-- Photos of damage, <owner>/<report>/<photo>, and scans of what was signed for a sub-rental, <owner>/<rental>/<scan>.
-- Both show people and signatures: only their owner reads them, by addresses that expire.
insert into storage.buckets (id, name, file_size_limit, allowed_mime_types)
values
  ('damage-report-photos', 'damage-report-photos', 5 * 1024 * 1024, '{image/jpeg, image/png, image/webp}'),
  ('subrental-documents', 'subrental-documents', 25 * 1024 * 1024,
    '{application/pdf, image/jpeg, image/png, image/webp}');
create policy "own private papers" on storage.objects to authenticated
  using (bucket_id in ('damage-report-photos', 'subrental-documents')
    and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id in ('damage-report-photos', 'subrental-documents')
    and (storage.foldername(name))[1] = (select auth.uid())::text);
