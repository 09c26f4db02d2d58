-- The address of a private file names who asked for it, and opens as long as that person may read the file: also after the
-- session in which they asked. Only the server itself says `signed_address`, and no token holds it.
create or replace function private.may_act() returns boolean
language sql stable security definer set search_path = '' as $$
  select case when auth.jwt() ? 'agent_key'
      then private.is_agent_key_valid((auth.jwt() ->> 'agent_key')::uuid, auth.uid())
    when auth.jwt() ? 'signed_address' then true
    else private.is_session_valid() end
$$;
