insert into private.sync_types values ('bankMatchRules') on conflict do nothing;
