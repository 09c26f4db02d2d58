-- A device that was signed out, also from another one, hears of no news: each subscription belongs to a session.
alter table public.push_subscriptions add column session_id uuid;

create function private.note_push_session() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.session_id := (auth.jwt() ->> 'session_id')::uuid;
  return new;
end $$;
create trigger note_push_session before insert or update on public.push_subscriptions
  for each row execute function private.note_push_session();
revoke execute on function private.note_push_session from public;

-- Those from before have no session until their device is opened.
create or replace function public.take_news() returns setof jsonb
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.news where created_at < now() - interval '1 day';
  return query
    with taken as (
      update private.news set tries = tries + 1, next_try_at = now() + interval '1 minute' * 2 ^ tries
      where id in (select id from private.news where next_try_at <= now() order by id limit 100 for update skip locked)
      returning *
    )
    select to_jsonb(taken) || jsonb_build_object('subscriptions', coalesce((
      select jsonb_agg(to_jsonb(known)) from public.push_subscriptions as known
      where known.user_id = taken.user_id and not taken.type = any (known.muted_types)
        and (taken.endpoints is null or known.endpoint = any (taken.endpoints))
        and (known.session_id is null or exists (select from auth.sessions where id = known.session_id))
    ), '[]'))
    from taken order by id;
end $$;
