-- A link under which everybody may read where and when a project is shot, and who works on it. Whoever has the link has
-- the page, so the server keeps no more of it than a hash.
create table public.project_links (
  project_id text primary key references public.projects on delete cascade,
  created_by uuid not null default auth.uid() references auth.users on delete cascade,
  token_hash text not null check (length(token_hash) = 64),
  created_at timestamptz not null default now()
);
call private.register_table('project_links', owner_column => 'created_by');
grant select (project_id, created_by, created_at), insert (project_id, token_hash), update (project_id, token_hash), delete
  on public.project_links to authenticated;
create policy "owners link" on public.project_links to authenticated
  using (created_by = (select auth.uid()) and project_id in (select private.my_own_projects()))
  with check (created_by = (select auth.uid()) and project_id in (select private.my_own_projects()));

-- Everything that the page shows, and nothing else of the project. Null for a link that has ended or never was.
create function public.get_shared_page(project text, token text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'name', snapshot.data -> 'name',
    'shootSchedule', (
      select jsonb_object_agg(kind, coalesce((
        select jsonb_agg(jsonb_build_object('start', period -> 'start', 'end', period -> 'end') order by place)
        from jsonb_array_elements(case when jsonb_typeof(snapshot.data -> 'shootSchedule' -> kind) = 'array'
          then snapshot.data -> 'shootSchedule' -> kind else '[]' end) with ordinality as entry (period, place)), '[]'))
      from unnest('{prepPeriods, shootingPeriods, returnDays}'::text[]) as kind),
    'locations', coalesce((
      select jsonb_agg(jsonb_build_object('id', stop -> 'id', 'name', stop -> 'name', 'address', stop -> 'address',
        'parentId', stop -> 'parentId') order by place)
      from jsonb_array_elements(case when jsonb_typeof(snapshot.data -> 'productionHub' -> 'shootLocations') = 'array'
        then snapshot.data -> 'productionHub' -> 'shootLocations' else '[]' end) with ordinality as entry (stop, place)), '[]'),
    'crew', coalesce((
      select jsonb_agg(jsonb_build_object('name', person -> 'name', 'role', coalesce(nullif(person ->> 'role', ''),
        person -> 'roles' ->> 0)) order by list, place)
      from unnest('{crew, temporaryCrew}'::text[]) with ordinality as lists (field, list),
        jsonb_array_elements(case when jsonb_typeof(snapshot.data -> field) = 'array' then snapshot.data -> field else '[]' end)
          with ordinality as entry (person, place)), '[]'),
    'scenes', coalesce((
      select jsonb_agg(jsonb_build_object('project_id', $1, 'scene_number', scene.data -> 'scene_number',
        'heading', scene.data -> 'heading') order by scene.rev)
      from public.sync_entities as scene where scene.uid = project.owner_uid and scene.type = 'scenes'
        and scene.project_id = $1 and not scene.deleted and scene.data ->> 'deleted' is distinct from 'true'), '[]'),
    'shots', coalesce((
      select jsonb_agg(jsonb_build_object('project_id', $1, 'shoot_day', shot.data -> 'shoot_day',
        'scene_number', shot.data -> 'scene_number') order by shot.rev)
      from public.sync_entities as shot where shot.uid = project.owner_uid and shot.type = 'shots'
        and shot.project_id = $1 and not shot.deleted and shot.data ->> 'deleted' is distinct from 'true'
        and shot.data ->> 'shoot_day' is not null), '[]'))
  from public.project_links as link
  join public.projects as project on project.project_id = link.project_id
  join public.project_snapshots as snapshot on snapshot.project_id = link.project_id
  where link.project_id = $1 and link.token_hash = encode(sha256(convert_to($2, 'UTF8')), 'hex')
$$;
revoke execute on function public.get_shared_page from public;
grant execute on function public.get_shared_page to anon, authenticated;
