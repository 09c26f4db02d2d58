-- A withdrawn consent stops sync on all devices of the person at once.
alter publication supabase_realtime add table public.user_consents;
