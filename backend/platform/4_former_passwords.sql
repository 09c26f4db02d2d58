-- Hashes of the passwords that somebody had before, the latest first: none of them comes back.
alter table auth.users add column former_passwords text[] not null default '{}';
