-- What people have sent to the tax office. Rows are written once.
create table public.tax_filings (
  id uuid primary key default gen_random_uuid(),
  owner_uid uuid not null default auth.uid() references auth.users on delete cascade,
  company_id text check (length(company_id) <= 100),
  filing_type text not null check (length(filing_type) between 1 and 20),
  period text not null check (length(period) <= 20),
  datenart_version text not null check (length(datenart_version) <= 40),
  testmode boolean not null,
  status text not null check (status in ('sent', 'refused')),
  return_code bigint,
  transfer_ticket text check (length(transfer_ticket) <= 200),
  acknowledgment text check (length(acknowledgment) <= 200000),
  error_text text check (length(error_text) <= 20000),
  created_at timestamptz not null default now()
);
create index on public.tax_filings (owner_uid, created_at desc);
-- The same answer again is the same row.
create unique index on public.tax_filings (owner_uid, transfer_ticket);
call private.register_table('tax_filings', owner_column => 'owner_uid');
grant select, insert on public.tax_filings to authenticated;
create policy "own filings are read" on public.tax_filings for select to authenticated
  using (owner_uid = (select auth.uid()));
create policy "own filings are added" on public.tax_filings for insert to authenticated
  with check (owner_uid = (select auth.uid()));

-- Each filing has one token. Whoever asks again gets the first answer, and nothing is filed twice. Certificates and PINs
-- never come here.
create table public.tax_submissions (
  owner_uid uuid not null references auth.users on delete cascade,
  token text not null check (length(token) between 20 and 100),
  started_at timestamptz not null default now(),
  -- Null until the tax service has said what became of it.
  answer jsonb check (pg_column_size(answer) <= 300000),
  primary key (owner_uid, token)
);
call private.register_table('tax_submissions', owner_column => 'owner_uid');
