-- The public page of a project is closed while its owner has it in the trash.
alter function public.get_shared_page set schema private;
create function public.get_shared_page(project text, token text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.get_shared_page($1, $2)
  where not exists (
    select from public.sync_entities as place join public.projects as shared
      on shared.owner_uid = place.uid and shared.project_id = place.entity_id
    where place.type = 'sharedProjectPlaces' and place.entity_id = $1 and not place.deleted
      and place.data ->> 'deletedAt' is not null)
$$;
revoke execute on function private.get_shared_page, public.get_shared_page from public, anon, authenticated;
grant execute on function public.get_shared_page to anon, authenticated;
comment on function public.get_shared_page is
  'What the public page of a project shows, and nothing else of that project';
