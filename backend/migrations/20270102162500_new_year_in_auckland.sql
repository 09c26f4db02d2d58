-- The year of a number is that of its paper, by the clocks of whoever writes it. A business in Auckland begins a year
-- twelve hours before Berlin does, and got numbers of the old year for papers of the new one.
create function private.last_year_anywhere() returns int
language sql stable set search_path = '' as $$
  select extract(year from now() at time zone 'Pacific/Kiritimati')::int -- No clocks on earth are ahead of these.
$$;

create or replace function private.issue_number(
  company text, series text, wanted_year int, prefix text, document text, document_seal text,
  corrected text default null, issue_day date default private.berlin_day()
) returns public.document_numbers
language plpgsql security definer set search_path = '' as $$
declare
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
  issued.year := least(coalesce(wanted_year, extract(year from issue_day)::int), private.last_year_anywhere());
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

-- Numbers of the new year that a device hands in, after the server was restored, are known as well.
create or replace function public.add_known_numbers(p_numbers jsonb) returns setof text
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
  where year <= private.last_year_anywhere()
  order by issued_on, counter
  on conflict do nothing;
  return query
    select known ->> 'document_id' from jsonb_array_elements(p_numbers) as known
    where not exists (
      select from public.document_numbers where uid = auth.uid() and document_id = known ->> 'document_id'
    );
end $$;

-- Devices name the year of these papers, too. Earlier versions don't, and get that of Berlin.
drop function public.issue_order_paper_number;
create function public.issue_order_paper_number(
  p_kind text, p_document_id text, p_seal text, p_company_id text default null, p_year int default null
) returns public.document_numbers
language plpgsql set search_path = '' as $$
declare
  prefix text := case p_kind when 'order_confirmation' then 'AB' when 'delivery_note' then 'LS' end;
begin
  if prefix is null then
    raise exception 'No order paper: %', p_kind using errcode = '22023';
  end if;
  return private.issue_number(p_company_id, p_kind, p_year, prefix, p_document_id, p_seal);
end $$;
comment on function public.issue_order_paper_number is
  'Gives an order confirmation or a delivery note the next number of its year';

drop function public.cancel_quote;
create function public.cancel_quote(
  p_original_id text, p_document_id text, p_seal text, p_knows_answer boolean default true, p_year int default null
) returns public.document_numbers
language plpgsql security definer set search_path = '' as $$
declare
  original public.document_numbers;
  cancellation public.document_numbers;
  answered text;
begin
  perform private.hold_numbers();
  select * into original from public.document_numbers
  where uid = auth.uid() and document_id = p_original_id and kind = 'quote';
  select answer into answered from public.quote_acceptance_events
  where uid = auth.uid() and quote_id = p_original_id;
  if original.uid is null then
    raise exception 'Quote not found or not owned' using errcode = 'Q0001';
  elsif original.corrects is not null then
    raise exception 'Cannot Storno a draft / pending / Storno quote' using errcode = 'Q0003';
  elsif answered = 'declined' then
    raise exception 'Quote status does not permit a Storno transition (P0030)' using errcode = 'P0030';
  end if;
  select * into cancellation from public.document_numbers
  where uid = auth.uid() and corrects = p_original_id and kind = 'quote';
  if cancellation.uid is null then
    if answered = 'accepted' and not p_knows_answer then
      raise exception 'The customer has accepted meanwhile' using errcode = 'P0031';
    end if;
    return private.issue_number(original.company_id, 'quote', p_year,
      regexp_replace(original.number, '-?[0-9]{4}-[0-9]+$', ''), p_document_id, p_seal, p_original_id);
  elsif cancellation.document_id <> p_document_id then
    raise exception 'Quote already cancelled' using errcode = 'Q0002';
  end if;
  return cancellation;
end $$;
comment on function public.cancel_quote is
  'Cancels a sent quote by a document with a number of its own; who doesn''t know of the customer''s answer yet is told of it first';

revoke execute on function private.last_year_anywhere, public.issue_order_paper_number, public.cancel_quote from public;
grant execute on function private.last_year_anywhere, public.issue_order_paper_number, public.cancel_quote to authenticated;
