-- Whoever lost the right to edit while they were away has changed nothing: their edits reached nobody, and no shooting day
-- has moved.
drop policy "members write" on public.project_activity_log;
create policy "editors write, and everybody their own trail" on public.project_activity_log for insert to authenticated
  with check (actor_uid = (select auth.uid())
    and (project_id is null or project_id in (select private.my_projects_to_edit()))
    and (select private.has_consented('cloud_sync')));
