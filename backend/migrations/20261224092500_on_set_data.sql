-- What somebody copies on set belongs to one account: the productions and their shooting days.
insert into private.sync_types values ('dataProjects'), ('shootingDays') on conflict do nothing;
