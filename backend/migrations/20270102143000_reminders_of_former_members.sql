-- Whoever is no longer in a project hears nothing more of it. The device that has planned the reminders may be closed until
-- then, so the server would go on waking its person for a call that isn't theirs.
create function private.end_messages_to_member() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- The tags are "project:" or "departure:" with the project and what follows from it.
  delete from private.reminders where user_id = old.uid and split_part(tag, ':', 2) = old.project_id;
  delete from private.news where user_id = old.uid and starts_with(route, '/project/' || old.project_id || '?');
  delete from private.mails where kind = 'daysMoved' and details ->> 'projectId' = old.project_id
    and recipient = (select email from auth.users where id = old.uid);
  return null;
end $$;
revoke execute on function private.end_messages_to_member from public;
-- An owner who ends sharing goes on with the project.
create trigger end_messages after delete on public.project_members
  for each row when (old.role <> 'owner') execute function private.end_messages_to_member();
