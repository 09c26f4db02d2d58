-- Whoever plans a project with others reads their addresses among its people. Hours and costs that they hand in named
-- nobody where an account has told no name yet.
create or replace function public.get_public_profiles_by_ids(user_ids uuid[])
returns table (id uuid, display_name text, email text, photo_url text)
language sql stable security definer set search_path = '' as $$
  select profile.id, profile.display_name,
    case
      when profile.id = auth.uid() or exists (
        select from public.project_members as member
        where member.uid = profile.id and member.project_id in (select private.my_projects())
      ) then profile.email
    end,
    profile.photo_url
  from public.profiles as profile
  where private.may_act() and profile.id = any (user_ids)
  limit 200
$$;
