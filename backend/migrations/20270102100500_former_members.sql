-- Who has written in a project and is no longer in it: what they wrote stays, and their name stands beside it.
create function public.list_former_people(project text) returns table (uid uuid, display_name text)
language sql stable security definer set search_path = '' as $$
  select person, private.name_of(person) from (
    select user_id from public.project_messages where project_id = project
    union select user_id from public.project_comments where project_id = project
    union select user_id from public.change_requests where project_id = project
    union select resolved_by from public.change_requests where project_id = project and resolved_by is not null
  ) as writers (person)
  where private.may_act() and project in (select private.my_projects()) and not exists (
    select from public.project_members as member where member.project_id = project and member.uid = person
  )
$$;
revoke execute on function public.list_former_people from public;
grant execute on function public.list_former_people to authenticated;
