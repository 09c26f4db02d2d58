-- Quotes, order confirmations and delivery notes have series of their own in the register of numbers.
create function public.issue_quote_number(
  p_year int, p_document_id text, p_seal text, p_prefix text default null, p_company_id text default null
) returns public.document_numbers
language sql set search_path = '' as $$
  select private.issue_number(p_company_id, 'quote', p_year, p_prefix, p_document_id, p_seal)
$$;

-- These are only made with a connection, so the year is that of the server.
create function public.issue_order_paper_number(
  p_kind text, p_document_id text, p_seal text, p_company_id text default null
) returns public.document_numbers
language plpgsql set search_path = '' as $$
declare
  prefix text := case p_kind when 'order_confirmation' then 'AB' when 'delivery_note' then 'LS' end;
begin
  if prefix is null then
    raise exception 'No order paper: %', p_kind using errcode = '22023';
  end if;
  return private.issue_number(p_company_id, p_kind, null, prefix, p_document_id, p_seal);
end $$;

-- What customers answered to quotes. Rows are only ever added: each device reads them and writes the same into the
-- quote, which the server can't. One quote has one answer.
create table public.quote_acceptance_events (
  id uuid primary key default gen_random_uuid(),
  uid uuid not null references auth.users on delete cascade,
  quote_id text not null check (length(quote_id) between 1 and 200),
  answer text not null check (answer in ('accepted', 'declined')),
  -- The chosen line of each group of alternatives, and the options that were ticked.
  alternatives jsonb not null default '{}'
    check (jsonb_typeof(alternatives) = 'object' and octet_length(alternatives::text) <= 100000),
  options jsonb not null default '[]'
    check (jsonb_typeof(options) = 'array' and octet_length(options::text) <= 100000),
  decline_reason text check (length(decline_reason) <= 2000),
  -- Of what the customer had before them.
  content_hash text not null check (content_hash ~ '^[0-9a-f]{64}$'),
  terms_hash text check (terms_hash ~ '^[0-9a-f]{64}$'),
  address_hash text check (length(address_hash) <= 100),
  browser_hash text check (length(browser_hash) <= 100),
  code_checked_at timestamptz,
  answered_at timestamptz not null default now(),
  unique (uid, quote_id)
);
call private.register_table('quote_acceptance_events', owner_column => 'uid');
grant select on public.quote_acceptance_events to authenticated;
create policy "own quotes" on public.quote_acceptance_events for select to authenticated
  using (uid = (select auth.uid()));
alter publication supabase_realtime add table public.quote_acceptance_events;

-- Gives a quote the number of its cancellation. The same document gets the same answer again.
create unique index one_quote_cancellation on public.document_numbers (uid, corrects) where kind = 'quote';
create function public.cancel_quote(p_original_id text, p_document_id text, p_seal text)
returns public.document_numbers
language plpgsql security definer set search_path = '' as $$
declare
  original public.document_numbers;
  cancellation public.document_numbers;
begin
  perform private.hold_numbers();
  select * into original from public.document_numbers
  where uid = auth.uid() and document_id = p_original_id and kind = 'quote';
  if original.uid is null then
    raise exception 'Quote not found or not owned' using errcode = 'Q0001';
  elsif original.corrects is not null then
    raise exception 'Cannot Storno a draft / pending / Storno quote' using errcode = 'Q0003';
  elsif exists (
    select from public.quote_acceptance_events
    where uid = auth.uid() and quote_id = p_original_id and answer = 'declined'
  ) then
    raise exception 'Quote status does not permit a Storno transition (P0030)' using errcode = 'P0030';
  end if;
  select * into cancellation from public.document_numbers
  where uid = auth.uid() and corrects = p_original_id and kind = 'quote';
  if cancellation.uid is null then
    return private.issue_number(original.company_id, 'quote', null,
      regexp_replace(original.number, '-?[0-9]{4}-[0-9]+$', ''), p_document_id, p_seal, p_original_id);
  elsif cancellation.document_id <> p_document_id then
    raise exception 'Quote already cancelled' using errcode = 'Q0002';
  end if;
  return cancellation;
end $$;

-- Reminders that left a device. Two devices may write the same one, with other amounts: the first stands.
create table public.issued_reminders (
  uid uuid not null references auth.users on delete cascade,
  letter_id text not null check (length(letter_id) between 1 and 200),
  invoice_id text not null check (length(invoice_id) between 1 and 200),
  -- From 0, the payment reminder.
  stage int not null check (stage between 0 and 20),
  seal text not null check (seal ~ '^[0-9a-f]{64}$'),
  issued_at timestamptz not null default now(),
  primary key (uid, letter_id)
);
call private.register_table('issued_reminders', owner_column => 'uid');
grant select on public.issued_reminders to authenticated;
create policy "own reminders" on public.issued_reminders for select to authenticated
  using (uid = (select auth.uid()));

-- Answers what stands. With another seal than the one that was asked for, another device was first: its letter arrives
-- by sync, and this one must not leave.
create function public.issue_mahnung(p_letter_id text, p_invoice_id text, p_stage int, p_seal text)
returns public.issued_reminders
language plpgsql security definer set search_path = '' as $$
declare
  issued public.issued_reminders;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  insert into public.issued_reminders values (auth.uid(), p_letter_id, p_invoice_id, p_stage, p_seal)
  on conflict do nothing;
  select * into issued from public.issued_reminders where uid = auth.uid() and letter_id = p_letter_id;
  return issued;
end $$;

revoke execute on function public.issue_quote_number, public.issue_order_paper_number, public.cancel_quote,
  public.issue_mahnung from public;
grant execute on function public.issue_quote_number, public.issue_order_paper_number, public.cancel_quote,
  public.issue_mahnung to authenticated;

-- What has a number stays, whichever paper it is.
create trigger keep_numbered_papers before update or delete on public.sync_entities
  for each row when (
    old.type in ('customerQuotes', 'orderConfirmations', 'deliveryNotes') and not old.deleted
    and current_user = 'authenticated'
  )
  execute function private.keep_numbered_invoices();
