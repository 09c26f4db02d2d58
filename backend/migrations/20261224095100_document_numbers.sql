-- Which document has which number. Rows are only ever added, by the procedures below, so no number is given twice and
-- none is missing. Nothing of a document's contents stands here: its seal is a hash of what no longer changes in it.
create table public.document_numbers (
  uid uuid not null references auth.users on delete cascade,
  -- Empty for the default company, which goes on with what was counted before there were companies.
  company_id text not null default '' check (length(company_id) <= 200),
  -- One series each. Invoices share theirs with down payments and cancellations.
  kind text not null check (kind ~ '^[a-z_]{1,40}$'),
  year int not null check (year between 2000 and 2999),
  counter int not null check (counter between 1 and 99999999),
  number text not null check (length(number) <= 100),
  document_id text not null check (length(document_id) between 1 and 200),
  -- The invoice that this one cancels or credits.
  corrects text check (length(corrects) <= 200),
  seal text not null check (seal ~ '^[0-9a-f]{64}$'),
  issued_on date not null,
  primary key (uid, company_id, kind, year, counter),
  unique (uid, document_id)
);
create unique index one_cancellation on public.document_numbers (uid, corrects) where kind = 'invoice';
call private.register_table('document_numbers', owner_column => 'uid');
grant select on public.document_numbers to authenticated;
create policy "own numbers" on public.document_numbers for select to authenticated using (uid = (select auth.uid()));

create function private.berlin_day() returns date
language sql stable set search_path = '' as $$ select (now() at time zone 'Europe/Berlin')::date $$;

-- From here on nobody else draws a number of this owner, until the transaction ends.
create function private.hold_numbers() returns void
language plpgsql set search_path = '' as $$
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  perform pg_advisory_xact_lock(hashtextextended('document_numbers ' || auth.uid(), 0));
end $$;

-- The same document always gets the same number. With another seal it is refused (N0001): the first one stands.
create function private.issue_number(
  company text, series text, wanted_year int, prefix text, document text, document_seal text,
  corrected text default null, issue_day date default private.berlin_day()
) returns public.document_numbers
language plpgsql security definer set search_path = '' as $$
declare
  this_year int := extract(year from private.berlin_day());
  issued public.document_numbers;
begin
  perform private.hold_numbers();
  select * into issued from public.document_numbers where uid = auth.uid() and document_id = document;
  if issued.uid is not null then
    if issued.seal <> document_seal then
      raise exception 'This document has its number already, with other contents' using errcode = 'N0001';
    end if;
    return issued;
  end if;
  if corrected is not null and exists (
    select from public.document_numbers where uid = auth.uid() and corrects = corrected and kind = 'invoice'
  ) then
    raise exception 'The invoice has been cancelled' using errcode = 'N0002';
  end if;
  -- What was finalised offline in December belongs to the old year. A clock that runs ahead opens no new one.
  issued.year := least(coalesce(wanted_year, this_year), this_year);
  select coalesce(max(counter), 0) + 1 into issued.counter from public.document_numbers
  where uid = auth.uid() and company_id = coalesce(company, '') and kind = series and year = issued.year;
  insert into public.document_numbers values (
    auth.uid(), coalesce(company, ''), series, issued.year, issued.counter,
    concat_ws('-', nullif(trim(prefix), ''), issued.year,
      lpad(issued.counter::text, greatest(4, length(issued.counter::text)), '0')),
    document, corrected, document_seal, issue_day
  ) returning * into issued;
  return issued;
end $$;

create function public.issue_invoice_number(
  p_year int, p_document_id text, p_seal text, p_prefix text default null, p_kind text default 'invoice',
  p_corrects text default null
) returns public.document_numbers
language sql set search_path = '' as $$
  select private.issue_number('', p_kind, p_year, p_prefix, p_document_id, p_seal, p_corrects)
$$;

-- Answers the counter. The number itself stands in the register.
create function public.issue_company_number(
  p_company_id text, p_kind text, p_year int, p_document_id text, p_seal text, p_prefix text default null,
  p_corrects text default null
) returns int
language sql set search_path = '' as $$
  select (private.issue_number(p_company_id, p_kind, p_year, p_prefix, p_document_id, p_seal, p_corrects)).counter
$$;

-- Gives an invoice its cancellation: id, number and day, from which each device writes the same one. Asked again it
-- refuses, with the same answer.
create function public.cancel_invoice(p_original_id text, p_document_id text, p_seal text, p_date date) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  original public.document_numbers;
  cancellation public.document_numbers;
  is_refused boolean;
begin
  perform private.hold_numbers();
  select * into original from public.document_numbers where uid = auth.uid() and document_id = p_original_id;
  if original.uid is null then
    raise exception 'This invoice has no number here' using errcode = 'N0003';
  elsif original.corrects is not null or original.kind <> 'invoice' then
    raise exception 'Only invoices can be cancelled' using errcode = 'N0004';
  elsif exists (
    select from public.document_numbers where uid = auth.uid() and corrects = p_original_id and kind = 'credit_note'
  ) then
    raise exception 'A part of this invoice has been credited: credit the rest' using errcode = 'N0005';
  elsif abs(p_date - private.berlin_day()) > 1 then
    raise exception 'The clock of this device is wrong' using errcode = 'N0006';
  end if;
  select * into cancellation from public.document_numbers
  where uid = auth.uid() and corrects = p_original_id and kind = 'invoice';
  is_refused := cancellation.uid is not null;
  if not is_refused then
    cancellation := private.issue_number(original.company_id, 'invoice', null,
      regexp_replace(original.number, '-?[0-9]{4}-[0-9]+$', ''), p_document_id, p_seal, p_original_id, p_date);
  end if;
  return jsonb_build_object('id', cancellation.document_id, 'number', cancellation.number,
    'date', cancellation.issued_on, 'isRefused', is_refused);
end $$;

-- Takes in numbers that a device knows and the register lacks, as after the server was restored. Answers the documents
-- whose number belongs to another one.
create function public.add_known_numbers(p_numbers jsonb) returns setof text
language plpgsql security definer set search_path = '' as $$
begin
  perform private.hold_numbers();
  if octet_length(p_numbers::text) > 5 * 1024 * 1024 then
    raise exception 'Too many numbers at once' using errcode = '54000';
  end if;
  insert into public.document_numbers
  select auth.uid(), coalesce(company_id, ''), kind, year, counter, number, document_id, corrects, seal, issued_on
  from jsonb_to_recordset(p_numbers) as known (
    company_id text, kind text, year int, counter int, number text, document_id text, corrects text, seal text,
    issued_on date
  )
  where year <= extract(year from private.berlin_day())
  order by issued_on, counter
  on conflict do nothing;
  return query
    select known ->> 'document_id' from jsonb_array_elements(p_numbers) as known
    where not exists (
      select from public.document_numbers where uid = auth.uid() and document_id = known ->> 'document_id'
    );
end $$;

revoke execute on function private.berlin_day, private.hold_numbers, private.issue_number, public.issue_invoice_number,
  public.issue_company_number, public.cancel_invoice, public.add_known_numbers from public;
grant execute on function private.berlin_day, private.issue_number, public.issue_invoice_number,
  public.issue_company_number, public.cancel_invoice, public.add_known_numbers to authenticated;

-- What the paper of an invoice was made from.
insert into private.sync_types values ('invoicePapers');

-- The server can't read invoices, but it knows which have a number: those stay. A device that deletes one gets it back.
-- What a withdrawn consent or a deleted account erases goes by other rights.
create function private.keep_numbered_invoices() returns trigger
language plpgsql set search_path = '' as $$
begin
  if not exists (select from public.document_numbers where uid = old.uid and document_id = old.entity_id) then
    return case tg_op when 'DELETE' then old else new end;
  end if;
  if tg_op = 'DELETE' then
    raise exception 'An invoice with a number stays' using errcode = '42501';
  end if;
  if new.deleted or new.data is null
    or (new.uid, new.type, new.entity_id) is distinct from (old.uid, old.type, old.entity_id) then
    return old; -- with a new revision, so that every device reads it again
  end if;
  return new;
end $$;
create trigger keep_numbered_invoices before update or delete on public.sync_entities
  for each row when (old.type in ('invoices', 'invoicePapers') and not old.deleted and current_user = 'authenticated')
  execute function private.keep_numbered_invoices();
revoke execute on function private.keep_numbered_invoices from public;
