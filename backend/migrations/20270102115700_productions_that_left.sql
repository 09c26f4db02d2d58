-- Earlier versions put a report below the id of its production. Once that had left the server, with its owner's account or
-- consent, whoever had the link of an old report could make a production with this id, and put a paper of their own there.

-- Whose it was, as a hash that tells it to nobody else: they may come back with it.
create table private.productions_that_left (
  id text not null,
  owner_hash text not null,
  primary key (id, owner_hash)
);

create function private.hash_production_owner(production text, owner uuid) returns text
language sql immutable set search_path = '' as $$
  select encode(sha256(convert_to(jsonb_build_array(production, owner)::text, 'utf8')), 'hex')
$$;

create function private.note_production_that_left() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.productions_that_left
  values (old.entity_id, private.hash_production_owner(old.entity_id, old.uid))
  on conflict do nothing;
  return null;
end $$;
create trigger note_production_that_left after delete on public.sync_entities
  for each row when (old.type = 'dataProjects') execute function private.note_production_that_left();

create or replace function private.is_own_production(production text) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(bool_and(uid = auth.uid() and not deleted), false) and not exists (
    select from private.productions_that_left as former
    where former.id = production and owner_hash <> private.hash_production_owner(production, auth.uid()))
  from public.sync_entities
  where type = 'dataProjects' and entity_id = production
$$;
revoke execute on function private.hash_production_owner, private.note_production_that_left from public;
