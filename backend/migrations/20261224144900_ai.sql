-- Keys of AI providers for the owner's other devices. The browser has encrypted them with a password that never comes here.
create table public.ai_credentials (
  user_id uuid not null references auth.users on delete cascade,
  provider text not null check (provider in ('anthropic', 'gemini', 'openai')),
  encrypted_data jsonb not null check (pg_column_size(encrypted_data) <= 20000),
  updated_at timestamptz not null default now(),
  primary key (user_id, provider)
);
call private.register_table('ai_credentials', owner_column => 'user_id');
grant select, insert, update, delete on public.ai_credentials to authenticated;
create policy "own keys" on public.ai_credentials to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

-- What an assistant has read for somebody, until they have looked at it.
create table public.ai_imports (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  kind text not null
    check (kind in ('receipt', 'expense_line_items', 'invoice_header', 'call_sheet_brief', 'quote')),
  payload jsonb not null check (jsonb_typeof(payload) = 'object' and octet_length(payload::text) <= 65536),
  project_id text check (length(project_id) <= 64),
  source_name text not null default '' check (length(source_name) <= 120),
  submitted_at timestamptz not null default now()
);
-- An assistant that got no answer asks again.
create unique index on public.ai_imports (user_id, md5(kind || coalesce(project_id, '') || payload::text));
call private.register_table('ai_imports', owner_column => 'user_id');
grant select, delete on public.ai_imports to authenticated;
create policy "own imports of a week" on public.ai_imports for select to authenticated
  using (user_id = (select auth.uid()) and submitted_at > now() - interval '7 days');
create policy "finish own imports" on public.ai_imports for delete to authenticated
  using (user_id = (select auth.uid()));

create function public.remove_old_ai_imports() returns void
language sql security definer set search_path = '' as $$
  delete from public.ai_imports where submitted_at <= now() - interval '7 days'
$$;

create function public.import_document(document jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  waiting int;
  import uuid;
begin
  if not private.may_act() then
    perform private.refuse(401, 'session_not_found', 'Sign in first.');
  elsif not private.has_consented('cloud_sync') then
    perform private.refuse(403, 'CONSENT_REQUIRED', 'Cloud sync is off: the server holds no data of this account.');
  elsif coalesce(document ->> 'kind', '') not in
    ('receipt', 'expense_line_items', 'invoice_header', 'call_sheet_brief', 'quote') then
    perform private.refuse(400, 'validation_failed', 'There is no such kind of document.');
  elsif coalesce(jsonb_typeof(document -> 'payload'), '') <> 'object' then
    perform private.refuse(400, 'validation_failed', 'The payload has to be an object.');
  elsif octet_length((document -> 'payload')::text) > 65536 then
    perform private.refuse(413, 'payload_too_large', 'The payload may have 64 kB.');
  elsif length(document ->> 'projectId') > 64 then
    perform private.refuse(400, 'validation_failed', 'There is no such project.');
  elsif document ->> 'kind' in ('call_sheet_brief', 'quote') and coalesce(document ->> 'projectId', '') = '' then
    perform private.refuse(400, 'validation_failed', 'This kind of document needs the id of its project.');
  end if;
  -- One after the other, or two at once would pass the limit.
  perform pg_advisory_xact_lock(hashtextextended('ai imports ' || auth.uid(), 0));
  delete from public.ai_imports where user_id = auth.uid() and submitted_at <= now() - interval '7 days';
  select id into import from public.ai_imports
  where user_id = auth.uid() and md5(kind || coalesce(project_id, '') || payload::text)
    = md5((document ->> 'kind') || coalesce(document ->> 'projectId', '') || (document -> 'payload')::text);
  select count(*) into waiting from public.ai_imports where user_id = auth.uid();
  if import is null then
    if waiting >= 200 then
      perform private.refuse(429, 'inbox_full', '200 documents wait already. The user has to look at them first.');
    end if;
    insert into public.ai_imports (user_id, kind, payload, project_id, source_name)
    values (auth.uid(), document ->> 'kind', document -> 'payload', nullif(document ->> 'projectId', ''),
      left(coalesce(document ->> 'sourceName', ''), 120))
    returning id into import;
    waiting := waiting + 1;
  end if;
  return jsonb_build_object('id', import, 'status', 'pending', 'waiting', waiting);
end $$;

create function private.erase_ai_data() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.ai_credentials where user_id = new.uid;
  delete from public.ai_imports where user_id = new.uid;
  return null;
end $$;
create trigger erase_ai_data after update of withdrawn_at on public.user_consents
  for each row when (new.consent_type = 'cloud_sync' and old.withdrawn_at is null and new.withdrawn_at is not null)
  execute function private.erase_ai_data();

revoke execute on function private.erase_ai_data, public.import_document, public.remove_old_ai_imports from public;
grant execute on function public.import_document to authenticated;
grant execute on function public.remove_old_ai_imports to service_role;
