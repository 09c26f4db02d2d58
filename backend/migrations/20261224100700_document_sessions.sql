-- Which session has a document open for editing. Whoever has sent no sign of life for 30 seconds has it no longer; only
-- the server's clock counts, since those of devices may be off.
create table public.document_sessions (
  uid uuid not null references auth.users on delete cascade,
  kind text not null check (length(kind) <= 40),
  document_id text not null check (length(document_id) <= 200),
  session_id text not null check (length(session_id) <= 200),
  device_label text not null default '' check (length(device_label) <= 200),
  opened_at timestamptz not null default now(),
  seen_at timestamptz not null default now(),
  primary key (uid, kind, document_id)
);
call private.register_table('document_sessions', owner_column => 'uid');
grant select, delete on public.document_sessions to authenticated;
create policy "own sessions" on public.document_sessions to authenticated using (uid = (select auth.uid()));

-- Takes a document, or keeps it; answers who has it now.
create function public.hold_document(
  p_kind text, p_document_id text, p_session_id text, p_device_label text, p_takes_over boolean default false
) returns public.document_sessions
language plpgsql security definer set search_path = '' as $$
declare
  holder public.document_sessions;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  insert into public.document_sessions as held (uid, kind, document_id, session_id, device_label)
  values (auth.uid(), p_kind, p_document_id, p_session_id, p_device_label)
  on conflict (uid, kind, document_id) do update set
    opened_at = case when held.session_id = excluded.session_id then held.opened_at else now() end,
    session_id = excluded.session_id, device_label = excluded.device_label, seen_at = now()
  where held.session_id = excluded.session_id or held.seen_at < now() - interval '30 seconds' or p_takes_over;
  select * into holder from public.document_sessions
  where uid = auth.uid() and kind = p_kind and document_id = p_document_id;
  return holder;
end $$;

-- An invoice that somebody has open elsewhere is not cancelled (N0007).
alter function public.cancel_invoice(text, text, text, date) set schema private;
create function public.cancel_invoice(
  p_original_id text, p_document_id text, p_seal text, p_date date, p_session_id text default null
) returns jsonb
language plpgsql security definer set search_path = '' as $$
begin
  if exists (
    select from public.document_sessions
    where uid = auth.uid() and kind = 'invoice' and document_id = p_original_id
      and session_id is distinct from p_session_id and seen_at > now() - interval '30 seconds'
  ) then
    raise exception 'This invoice is open on another device' using errcode = 'N0007';
  end if;
  return private.cancel_invoice(p_original_id, p_document_id, p_seal, p_date);
end $$;

revoke execute on function private.cancel_invoice, public.cancel_invoice, public.hold_document from public, authenticated;
grant execute on function public.cancel_invoice, public.hold_document to authenticated;
