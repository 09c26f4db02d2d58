-- Some reports lie below productions that were never on the server, or had left it before it kept note of that. Once such a
-- report is taken down, its address stays its sender's, too.
insert into private.productions_that_left
select distinct folder, private.hash_production_owner(folder, owner_id::uuid)
from storage.objects cross join lateral (select (storage.foldername(name))[1]) as place (folder)
where bucket_id = 'shooting-reports' and folder <> owner_id
on conflict do nothing;
