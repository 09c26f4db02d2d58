-- The page of a shared project calls scenes as the application does: "2/12" where episodes share numbers, and without
-- what the script has dropped.
create function private.shown_scenes(owner uuid, project text)
returns table (id text, number text, heading jsonb, is_omitted boolean, rev bigint)
language sql stable set search_path = '' as $$
  with episodes as (
    select episode.entity_id, episode.data ->> 'number' as number
    from public.sync_entities as episode
    where episode.uid = $1 and episode.type = 'episodes' and episode.project_id = $2
      and not episode.deleted and episode.data ->> 'deleted' is distinct from 'true'
  ),
  scenes as (
    select scene.entity_id, scene.data, scene.rev, episodes.number as episode, scene.data ->> 'scene_number' as number
    from public.sync_entities as scene
    left join episodes on case when nullif(scene.data ->> 'episode_id', '') is null
      then episodes.number = scene.data ->> 'episode_number' else episodes.entity_id = scene.data ->> 'episode_id' end
    where scene.uid = $1 and scene.type = 'scenes' and scene.project_id = $2
      and not scene.deleted and scene.data ->> 'deleted' is distinct from 'true'
  ),
  shared as (
    select 1 from scenes where nullif(number, '') is not null
    group by number having count(distinct coalesce(episode, '')) > 1 limit 1
  )
  select scenes.entity_id,
    case when exists (select from shared) and scenes.episode is not null and scenes.number <> '' and scenes.number not like '%/%'
      then scenes.episode || '/' || scenes.number else scenes.number end,
    scenes.data -> 'heading', scenes.data ->> 'is_omitted' is not distinct from 'true', scenes.rev
  from scenes
$$;

create or replace function public.get_shared_page(project text, token text) returns jsonb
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
      select jsonb_agg(jsonb_build_object('project_id', $1, 'scene_number', scene.number, 'heading', scene.heading)
        order by scene.rev)
      from private.shown_scenes(project.owner_uid, $1) as scene), '[]'),
    'shots', coalesce((
      select jsonb_agg(jsonb_build_object('project_id', $1, 'shoot_day', shot.data -> 'shoot_day',
        'scene_number', coalesce(to_jsonb(scene.number), shot.data -> 'scene_number')) order by shot.rev)
      from public.sync_entities as shot
      left join private.shown_scenes(project.owner_uid, $1) as scene on scene.id = shot.data ->> 'scene_id'
      where shot.uid = project.owner_uid and shot.type = 'shots'
        and shot.project_id = $1 and not shot.deleted and shot.data ->> 'deleted' is distinct from 'true'
        and shot.data ->> 'shoot_day' is not null
        and (not coalesce(scene.is_omitted, false) or shot.data ->> 'shot_status' = 'completed')), '[]'))
  from public.project_links as link
  join public.projects as project on project.project_id = link.project_id
  join public.project_snapshots as snapshot on snapshot.project_id = link.project_id
  where link.project_id = $1 and link.token_hash = encode(sha256(convert_to($2, 'UTF8')), 'hex')
$$;
