-- What members of a shared project write about a row or a category of its gear list, and what they ask the others to
-- change. Viewers write both, and nothing else of a project.
create table public.project_comments (
  -- Made on the device, so that a comment that is sent twice is there once.
  id uuid primary key,
  project_id text not null references public.projects on delete cascade,
  user_id uuid not null default auth.uid() references auth.users on delete cascade,
  -- The comment that this one answers; null for one that begins a thread.
  thread_id uuid,
  place_id text not null check (length(place_id) between 1 and 200),
  -- What the place was called then: news of the comment names it.
  place_name text not null default '' check (length(place_name) <= 500),
  -- Encrypted like messages of the chat.
  content text not null check (length(content) between 1 and 40000),
  mentioned uuid[] not null default '{}' check (cardinality(mentioned) <= 100),
  is_settled boolean not null default false,
  created_at timestamptz not null default clock_timestamp(),
  unique (id, project_id),
  -- Where somebody leaves with their account, the answers of others stand by themselves.
  foreign key (thread_id, project_id) references public.project_comments (id, project_id)
    on delete set null (thread_id)
);
create index on public.project_comments (project_id, created_at);
create index on public.project_comments (thread_id);
create index on public.project_comments (user_id);
call private.register_table('project_comments', owner_column => 'user_id');

grant select, insert (id, project_id, thread_id, place_id, place_name, content, mentioned), update (is_settled)
  on public.project_comments to authenticated;
create policy "members read" on public.project_comments for select to authenticated
  using (project_id in (select private.my_projects()));
create policy "members write" on public.project_comments for insert to authenticated
  with check (user_id = (select auth.uid()) and project_id in (select private.my_projects())
    and (select private.has_consented('cloud_sync')));
create policy "members settle" on public.project_comments for update to authenticated
  using (project_id in (select private.my_projects())) with check (project_id in (select private.my_projects()));
alter publication supabase_realtime add table public.project_comments;

create table public.change_requests (
  id uuid primary key,
  project_id text not null references public.projects on delete cascade,
  user_id uuid not null default auth.uid() references auth.users on delete cascade,
  title text not null check (length(title) between 1 and 200),
  content text not null default '' check (length(content) <= 8000),
  -- The row of the gear list that it is about, if any.
  item_id text check (length(item_id) between 1 and 200),
  status text not null default 'pending' check (status in ('pending', 'approved', 'declined')),
  resolved_by uuid references auth.users on delete set null,
  resolved_at timestamptz,
  created_at timestamptz not null default clock_timestamp()
);
create index on public.change_requests (project_id, created_at);
create index on public.change_requests (user_id);
create index on public.change_requests (resolved_by);
call private.register_table('change_requests', owner_column => 'user_id');

grant select, insert (id, project_id, title, content, item_id) on public.change_requests to authenticated;
create policy "editors read, and everybody their own" on public.change_requests for select to authenticated
  using (project_id in (select private.my_projects_to_edit())
    or (user_id = (select auth.uid()) and project_id in (select private.my_projects())));
create policy "members ask" on public.change_requests for insert to authenticated
  with check (user_id = (select auth.uid()) and project_id in (select private.my_projects())
    and (select private.has_consented('cloud_sync')));
alter publication supabase_realtime add table public.change_requests;

-- The first answer counts. Answers whether it was this one, and null to whoever may give none.
create function public.answer_change_request(request uuid, answer text) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  answered public.change_requests;
begin
  if not private.may_act() or not exists (
    select from public.change_requests where id = request and project_id in (select private.my_projects_to_edit())
  ) then
    return null;
  end if;
  update public.change_requests set status = answer, resolved_by = auth.uid(), resolved_at = clock_timestamp()
  where id = request and status = 'pending' and answer in ('approved', 'declined')
  returning * into answered;
  if answered.id is null then
    return false;
  end if;
  -- It waits for nobody else.
  update public.user_notifications set read = true, read_at = now(), updated_at = now()
  where local_id = 'approval_request_' || request and not read;
  if answered.user_id <> auth.uid() then
    perform private.tell_person(answered.user_id, 'approval_resolved',
      'approval_resolved_' || request || '_' || answer,
      jsonb_build_object('title', answered.title, 'status', answer, 'resolverName', private.name_of(auth.uid()),
        'projectName', (select project_name from public.projects where project_id = answered.project_id)),
      '/project/' || answered.project_id || '?request=' || request);
  end if;
  return true;
end $$;
revoke execute on function public.answer_change_request from public;
grant execute on function public.answer_change_request to authenticated;

create function private.tell_change_request() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.tell_person(member.uid, 'approval_request', 'approval_request_' || new.id,
    jsonb_build_object('title', new.title, 'requesterName', private.name_of(new.user_id),
      'projectName', (select project_name from public.projects where project_id = new.project_id)),
    '/project/' || new.project_id || '?request=' || new.id)
  from public.project_members as member
  where member.project_id = new.project_id and member.role in ('owner', 'editor') and member.uid <> new.user_id;
  return null;
end $$;
create trigger tell_change_request after insert on public.change_requests
  for each row execute function private.tell_change_request();

-- Whoever is mentioned or answered hears of a comment, and nobody else: it is no news for all.
create function private.tell_comment() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- An answer opens its thread again, or nobody would find it.
  update public.project_comments set is_settled = false where id = new.thread_id and is_settled;
  perform private.tell_person(member.uid, 'comment', 'comment_' || new.id,
    jsonb_build_object('isMention', member.uid = any (new.mentioned), 'senderName', private.name_of(new.user_id),
      'place', new.place_name,
      'projectName', (select project_name from public.projects where project_id = new.project_id)),
    '/project/' || new.project_id || '?tab=gear-list&comment=' || new.id)
  from public.project_members as member
  where member.project_id = new.project_id and member.uid <> new.user_id
    and (member.uid = any (new.mentioned) or member.uid in (
      select user_id from public.project_comments where new.thread_id in (id, thread_id)
    ));
  return null;
end $$;
create trigger tell_comment after insert on public.project_comments
  for each row execute function private.tell_comment();
revoke execute on function private.tell_change_request, private.tell_comment from public;

-- An open page hears at once of what the server tells.
alter publication supabase_realtime add table public.user_notifications;
