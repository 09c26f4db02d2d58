-- Whether a help topic answered: 1, or -1.
create table public.help_feedback (
  user_id uuid not null references auth.users on delete cascade,
  topic_id text not null check (topic_id ~ '^[a-z0-9-]{1,80}$'),
  rating integer not null check (rating in (-1, 1)),
  primary key (user_id, topic_id)
);
call private.register_table('help_feedback', owner_column => 'user_id');
grant select, insert, update on public.help_feedback to authenticated;
create policy "own ratings" on public.help_feedback to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

create function public.get_help_feedback_stats() returns table (topic_id text, helpful int, unhelpful int)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.demand_admin();
  return query select rated.topic_id, count(*) filter (where rating > 0)::int, count(*) filter (where rating < 0)::int
    from public.help_feedback as rated group by rated.topic_id order by 3 desc, 2 desc, 1;
end $$;

-- What people look for in Help, and nothing about who does.
create table public.help_search_analytics (
  term text primary key check (length(term) between 1 and 200),
  search_count integer not null default 1,
  zero_result_count integer not null default 0,
  last_searched_at timestamptz not null default now()
);
call private.register_table('help_search_analytics', anybody_may => '{}');

-- Anybody may search, so anybody could fill the table: each network counts 60 terms in an hour, and of 50,000 terms the
-- rare ones make room for new ones, the oldest first.
create function public.count_help_search(
  searched text, had_results boolean, network text, most_terms int default 50000
) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  is_new boolean;
begin
  if private.count_try(concat('help searches from ', network), 60, 3600) > 0 then
    return false;
  end if;
  insert into public.help_search_analytics as known (term, zero_result_count)
  values (searched, case when had_results then 0 else 1 end)
  on conflict (term) do update set search_count = known.search_count + 1,
    zero_result_count = known.zero_result_count + excluded.zero_result_count, last_searched_at = now()
  returning xmax = 0 into is_new;
  if is_new then
    delete from public.help_search_analytics where term in (
      select term from public.help_search_analytics where term <> searched
      order by search_count, last_searched_at
      limit greatest(0, (select count(*) from public.help_search_analytics) - most_terms)
    );
  end if;
  return true;
end $$;

create function public.get_help_search_analytics(result_limit int default 50)
returns setof public.help_search_analytics
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.demand_admin();
  return query select * from public.help_search_analytics
    order by search_count desc, last_searched_at desc limit least(result_limit, 1000);
end $$;
create function public.get_help_zero_result_queries(result_limit int default 20)
returns setof public.help_search_analytics
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.demand_admin();
  return query select * from public.help_search_analytics where zero_result_count > 0
    order by zero_result_count desc, last_searched_at desc limit least(result_limit, 1000);
end $$;

revoke execute on function public.get_help_feedback_stats, public.count_help_search, public.get_help_search_analytics,
  public.get_help_zero_result_queries from public;
grant execute on function public.get_help_feedback_stats, public.get_help_search_analytics,
  public.get_help_zero_result_queries to authenticated;
grant execute on function public.count_help_search to service_role;

-- What somebody searched for in Help, and kept.
insert into private.sync_types values ('helpSearchHistory'), ('helpSavedSearches') on conflict do nothing;
