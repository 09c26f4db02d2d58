-- What assistants write for somebody, such as the title of a call sheet, is in the language of that person's mails.
create function private.my_language() returns text
language sql stable security definer set search_path = '' as $$
  select case when coalesce(preferences.locale, person.raw_user_meta_data ->> 'locale') ilike 'de%' then 'de' else 'en' end
  from auth.users as person left join public.user_preferences as preferences on preferences.id = person.id
  where person.id = auth.uid()
$$;
revoke execute on function private.my_language from public;
grant execute on function private.my_language to authenticated;

create or replace function public.get_account_status() returns jsonb
language plpgsql stable set search_path = '' as $$
begin
  if not private.may_act() then return null; end if;
  if not private.has_consented('cloud_sync') then
    perform private.refuse(403, 'CONSENT_REQUIRED', 'Cloud sync is off: the server holds no data of this account.');
  end if;
  return (
    select jsonb_build_object(
      'connected', true,
      'email', profile.email,
      'display_name', profile.display_name,
      'language', private.my_language(),
      'access', key.capability,
      'opens_records', key.opens_records,
      'expires_at', key.expires_at,
      'last_synced_at', (select max(updated_at) from public.sync_entities where uid = auth.uid()),
      'projects', (select count(*) from public.sync_entities where uid = auth.uid() and type = 'projects' and not deleted)
    )
    from public.profiles as profile
    left join public.access_tokens as key on key.id = (auth.jwt() ->> 'agent_key')::uuid
    where profile.id = auth.uid()
  );
end $$;
