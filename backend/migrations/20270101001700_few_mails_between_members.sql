-- A mail about what one member of a project did, to another. After five within an hour only the bell tells.
create function private.mail_member(sender uuid, member uuid, kind text, details jsonb) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if private.count_try(concat('news from ', sender, ' to ', member), 5, 3600) = 0 then
    perform private.mail_owner(member, kind, details);
  end if;
end $$;
revoke execute on function private.mail_member from public;

create or replace function private.tell_comment() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  member record;
  facts jsonb;
begin
  -- An answer opens its thread again, or nobody would find it.
  update public.project_comments set is_settled = false where id = new.thread_id and is_settled;
  for member in
    select uid, uid = any (new.mentioned) as is_mentioned, (
      select max(created_at) from public.project_comments where new.thread_id in (id, thread_id) and user_id = uid
    ) as wrote_at
    from public.project_members where project_id = new.project_id and uid <> new.user_id
    order by uid -- Mails are counted in one order, so that no two comments wait for each other.
  loop
    continue when not member.is_mentioned and member.wrote_at is null;
    facts := jsonb_build_object('isMention', member.is_mentioned, 'senderName', private.name_of(new.user_id),
      'place', new.place_name,
      'projectName', (select project_name from public.projects where project_id = new.project_id));
    perform private.tell_person(member.uid, 'comment', 'comment_' || new.id, facts,
      '/project/' || new.project_id || '?tab=gear-list&comment=' || new.id);
    if member.is_mentioned or not exists (
      select from public.project_comments where thread_id = new.thread_id and id <> new.id
        and user_id <> member.uid and created_at > member.wrote_at
    ) then
      perform private.mail_member(new.user_id, member.uid, 'comment',
        facts || jsonb_build_object('projectId', new.project_id, 'commentId', new.id));
    end if;
  end loop;
  return null;
end $$;
