-- What people have answered where two versions of a record differed: the same list on all their devices.
insert into private.sync_types values ('syncAnswers') on conflict do nothing;
