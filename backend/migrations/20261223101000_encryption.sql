-- What sensitive records are encrypted with once they leave a device.

-- Devices derive their keys from it. A new one would make everything unreadable, so it is made once and never changes.
create table private.encryption_seeds (
  uid uuid primary key references auth.users on delete cascade,
  seed text not null default replace(concat(gen_random_uuid(), gen_random_uuid()), '-', '')
);

create function public.get_my_encryption_seed() returns text
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() then return null; end if;
  insert into private.encryption_seeds (uid) values (auth.uid()) on conflict do nothing;
  return (select seed from private.encryption_seeds where uid = auth.uid());
end $$;
revoke execute on function public.get_my_encryption_seed() from public;
grant execute on function public.get_my_encryption_seed() to authenticated;

-- For people who set a password of their own: the data key, once under that password and once under a recovery key.
-- Only devices can open either.
create table public.encryption_keys (
  user_id uuid primary key references auth.users on delete cascade,
  -- Tells data keys apart: whoever switches encryption off and on again gets a new one.
  key_id uuid not null,
  kdf text not null,
  kdf_params jsonb not null,
  password_salt text not null,
  password_wrapped_dek text not null,
  recovery_salt text not null,
  recovery_wrapped_dek text not null,
  -- By their ids, the keys that were given up, readable with the seed. Records of devices that were offline may need them.
  released_keys jsonb not null default '{}'
);
call private.register_table('encryption_keys', owner_column => 'user_id');
grant select, insert on public.encryption_keys to authenticated;
grant update (key_id, kdf, kdf_params, password_salt, password_wrapped_dek, recovery_salt, recovery_wrapped_dek,
  released_keys) on public.encryption_keys to authenticated;
create policy "own keys" on public.encryption_keys to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
alter publication supabase_realtime add table public.encryption_keys;

-- Two devices may set a password at the same time. The second must not replace the key that the first one uses.
create function private.keep_data_key() returns trigger
language plpgsql set search_path = '' as $$
begin
  if not new.released_keys @> old.released_keys
    or (new.key_id <> old.key_id and not old.released_keys ? old.key_id::text) then
    perform private.refuse(409, 'data_key_in_use', 'Records are encrypted with the key that this would replace.');
  end if;
  return new;
end $$;
create trigger keep_data_key before update on public.encryption_keys
  for each row execute function private.keep_data_key();
