-- Floor plans and moodboards sync like scenes and shots do.
insert into private.sync_types values ('floorPlanNodes'), ('moodboardItems') on conflict do nothing;
