-- Whoever is asked to connect, or gets an answer, hears of it at once.
alter publication supabase_realtime add table public.crew_connections;
