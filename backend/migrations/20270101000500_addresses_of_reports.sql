-- Whoever had the old link of a report could put a paper of their own under it once the report was taken down. New ones
-- lie below their sender's folder; at the addresses that are out there, one replaces and removes one's own alone.
drop policy "own shooting reports" on storage.objects;
create policy "own shooting reports" on storage.objects for select to authenticated
  using (bucket_id = 'shooting-reports' and owner_id = (select auth.uid())::text);
create policy "replace own shooting reports" on storage.objects for update to authenticated
  using (bucket_id = 'shooting-reports' and owner_id = (select auth.uid())::text)
  with check (bucket_id = 'shooting-reports' and owner_id = (select auth.uid())::text);
create policy "withdraw own shooting reports" on storage.objects for delete to authenticated
  using (bucket_id = 'shooting-reports' and owner_id = (select auth.uid())::text);
create policy "send shooting reports" on storage.objects for insert to authenticated
  with check (
    bucket_id = 'shooting-reports' and owner_id = (select auth.uid())::text
    and (storage.foldername(name))[1] = (select auth.uid())::text
  );
