-- A feed shows the projects that its owner shares with others too. What these hold stands in their snapshots; where
-- somebody keeps one (archived, in the bin) is their own. Records from before sharing may be old, and count no more.
create or replace function public.read_calendar_feed(feed_token text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('name', feed.name, 'config', feed.config, 'records', (
    with shared as (
      select member.project_id, snapshot.data
      from public.project_members as member join public.project_snapshots as snapshot using (project_id)
      where member.uid = feed.user_id and exists (
        select from public.user_consents
        where uid = feed.user_id and consent_type = 'cloud_sync' and withdrawn_at is null)
    ), readable as (
      select type, entity_id, data from public.sync_entities
      where uid = feed.user_id and not deleted
        and type in ('projects', 'calendarEvents', 'ownedGear', 'timelineEvents', 'rentalTransactions')
        and not (type = 'projects' and entity_id in (select shared.project_id from shared))
      union all
      select 'projects', shared.project_id, shared.data || jsonb_build_object(
        'archived', place.data -> 'archived', 'deletedAt', place.data -> 'deletedAt')
      from shared left join public.sync_entities as place on place.uid = feed.user_id
        and place.type = 'sharedProjectPlaces' and place.entity_id = shared.project_id and not place.deleted
    )
    select coalesce(jsonb_object_agg(type, records), '{}')
    from (
      select type, jsonb_agg(case when type = 'projects'
        then (
          select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(data)
          where key = any (array['id', 'name', 'status', 'archived', 'trashed', 'deletedAt', 'shootSchedule',
            'travelDays', 'calendarRegion', 'excludeWeekendsFromCalendar', 'excludeHolidaysFromCalendar'])
        )
        else data end order by entity_id) as records
      from readable group by type
    ) as found
  ))
  from public.calendar_feeds as feed
  where feed.token = feed_token and not exists (select from private.deletions where uid = feed.user_id)
$$;
