-- Only who may write somebody's rows counts them on: a stranger could otherwise hold up their devices.
create or replace function private.next_rev(owner uuid) returns bigint
language sql security definer set search_path = '' as $$
  insert into private.sync_counters as counter
  select owner, 1
  where auth.uid() is null or owner = auth.uid() or exists (
    select from public.project_members as member join public.projects as project using (project_id)
    where member.uid = auth.uid() and member.role in ('owner', 'editor') and project.owner_uid = owner
  )
  on conflict (uid) do update set rev = counter.rev + 1
  returning rev
$$;
