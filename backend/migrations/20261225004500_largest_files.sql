-- No file of a project is larger than what the server takes in one request.
update storage.buckets set file_size_limit = 50 * 1024 * 1024 where id = 'project-assets';
