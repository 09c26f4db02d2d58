-- Once a day. Most of this also goes when somebody does the same again, but not everybody does.
create or replace function public.remove_leftovers() returns void
language sql security definer set search_path = '' as $$
  delete from private.tries where times[cardinality(times)] < now() - interval '1 day';
  delete from private.wrong_quote_codes where tried_at < now() - interval '2 days';
  delete from private.quote_visits where checked_at < now() - interval '2 hours';
  delete from private.news where created_at < now() - interval '1 day';
  delete from private.accessories_checkouts where expires_at < now() - interval '14 days';
  delete from private.mails where created_at < now() - interval '30 days';
  delete from auth.users where email_confirmed_at is null and created_at < now() - interval '30 days';
  delete from private.notification_mails where created_at < now() - interval '60 days';
  delete from public.offshoot_events where created_at < now() - interval '90 days';
  delete from private.last_snapshots where ended_at < now() - interval '180 days';
  delete from public.crash_reports where received_at < now() - interval '1 year';
  delete from public.bug_reports where created_at < now() - interval '1 year';
$$;
