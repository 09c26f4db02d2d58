-- The page of a shared project shows the days as they are planned: scenes in their order, without breaks, dropped shots and
-- rejected places, and with what says that nobody works on weekends or holidays.
create or replace function public.get_shared_page(project text, token text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'name', snapshot.data -> 'name',
    'excludeWeekendsFromCalendar', snapshot.data -> 'excludeWeekendsFromCalendar',
    'excludeHolidaysFromCalendar', snapshot.data -> 'excludeHolidaysFromCalendar',
    'calendarRegion', snapshot.data -> 'calendarRegion',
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
        then snapshot.data -> 'productionHub' -> 'shootLocations' else '[]' end) with ordinality as entry (stop, place)
      where stop ->> 'status' is distinct from 'rejected'), '[]'),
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
        'scene_number', coalesce(to_jsonb(scene.number), shot.data -> 'scene_number'))
        order by shot.data ->> 'sort_index' collate "C", shot.entity_id)
      from public.sync_entities as shot
      left join private.shown_scenes(project.owner_uid, $1) as scene on scene.id = shot.data ->> 'scene_id'
      where shot.uid = project.owner_uid and shot.type = 'shots'
        and shot.project_id = $1 and not shot.deleted and shot.data ->> 'deleted' is distinct from 'true'
        and shot.data ->> 'shoot_day' is not null and shot.data ->> 'is_padding_block' is distinct from 'true'
        and shot.data ->> 'shot_status' is distinct from 'omitted'
        and (not coalesce(scene.is_omitted, false) or shot.data ->> 'shot_status' = 'completed')), '[]'))
  from public.project_links as link
  join public.projects as project on project.project_id = link.project_id
  join public.project_snapshots as snapshot on snapshot.project_id = link.project_id
  where link.project_id = $1 and link.token_hash = encode(sha256(convert_to($2, 'UTF8')), 'hex')
$$;
