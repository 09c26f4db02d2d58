-- Scripts of a series also number their scenes as "2:12" or "S1E2-12": they need no second number either.
create or replace function private.shown_scenes(owner uuid, project text)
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
    case when exists (select from shared) and scenes.episode is not null and scenes.number <> '' and scenes.number !~ '/|^((S\d+ ?)?EP?\.? ?)?\d+[.:-]'
      then scenes.episode || '/' || scenes.number else scenes.number end,
    scenes.data -> 'heading', scenes.data ->> 'is_omitted' is not distinct from 'true', scenes.rev
  from scenes
$$;
