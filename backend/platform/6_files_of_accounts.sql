-- What the files of one account take is counted before each upload, where the installation sets a limit.
create index on storage.objects (owner_id);
