-- What else is a part of a project: its members read these records, and its editors write them.
update private.sync_types set is_shared = true where type in (
  'scripts', 'scenes', 'shots', 'characters', 'episodes', 'moodboardItems', 'floorPlans', 'floorPlanNodes');
