-- That a project went from a device is no edit: those who only read it leave this trace, too.
drop policy "editors write, and everybody their own trail" on public.project_activity_log;
create policy "editors write, and everybody their own trail" on public.project_activity_log for insert to authenticated
  with check (actor_uid = (select auth.uid())
    and (project_id is null or project_id in (select private.my_projects_to_edit())
      or action = 'debug_local_removal' and project_id in (select private.my_projects()))
    and (select private.has_consented('cloud_sync')));
