-- A project is listed as shared once it has a snapshot, and its owner was registered before that. Their other devices
-- follow the list of members, so that they hear when sharing has begun.
create function private.tell_sharing_began() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.project_members set role = role where project_id = new.project_id and role = 'owner';
  return null;
end $$;
create trigger tell_sharing_began after insert on public.project_snapshots
  for each row execute function private.tell_sharing_began();
revoke execute on function private.tell_sharing_began from public;
