-- An account is closed at once and erased later. What it shows to everybody ends with the first of the two, as do keys
-- for other applications. Papers that customers and contractors hold a link to stay open until then.
create or replace function private.revoke_keys() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.access_tokens set revoked_at = now() where user_id = new.uid and revoked_at is null;
  update public.user_api_keys set revoked_at = now() where user_id = new.uid and revoked_at is null;
  update public.rental_house_catalogs set public_enabled = false where owner_uid = new.uid;
  delete from public.project_links where created_by = new.uid;
  return null;
end $$;
