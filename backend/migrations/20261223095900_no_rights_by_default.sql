-- A hosted installation lets everybody read and write each new table and call each new procedure, until told otherwise.
-- Here the migrations name whom they let do what.
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on functions from anon, authenticated;
alter default privileges in schema public revoke all on sequences from anon, authenticated;
