-- What a device compares with its own records once a day, in few words: one line for each thousand numbers. The first
-- characters of a hash are enough, as the number changes with it.
create function public.digest_sync_rows(until bigint, owner uuid default auth.uid()) returns jsonb
language sql stable set search_path = '' as $$
  select coalesce(jsonb_agg(jsonb_build_object('block', block, 'revs', revs, 'hashes', hashes)), '[]')
  from (
    select rev / 1000 as block, sum(rev) as revs,
      sum(ascii(hash) + 128 * ascii(substr(hash, 2)) + 16384 * ascii(substr(hash, 3))) as hashes
    from public.sync_entities
    where uid = owner and type <> 'projectVersions' and not deleted and rev <= until
    group by 1
  ) digests
$$;
revoke execute on function public.digest_sync_rows from public;
grant execute on function public.digest_sync_rows to authenticated;
