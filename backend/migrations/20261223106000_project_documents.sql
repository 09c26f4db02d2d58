-- Papers of projects: <who added it>/<project>/<file>. Once a project is shared, its members read them.
insert into storage.buckets (id, name, file_size_limit)
values ('project-documents', 'project-documents', 10 * 1024 * 1024);
create policy "own project documents" on storage.objects to authenticated
  using (bucket_id = 'project-documents' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'project-documents' and (storage.foldername(name))[1] = (select auth.uid())::text);
create policy "members read project documents" on storage.objects for select to authenticated
  using (bucket_id = 'project-documents' and (storage.foldername(name))[2] in (select private.my_projects()));
create policy "editors remove project documents" on storage.objects for delete to authenticated
  using (
    bucket_id = 'project-documents' and (storage.foldername(name))[2] in (select private.my_projects_to_edit())
  );
