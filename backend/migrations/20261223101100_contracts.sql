-- Contracts sync like all other records.
insert into private.sync_types values ('contracts') on conflict do nothing;
