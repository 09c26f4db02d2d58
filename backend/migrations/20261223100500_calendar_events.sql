-- Events that people enter in their calendar, or take over from another one.
insert into private.sync_types values ('calendarEvents') on conflict do nothing;
