-- The owner of a project approves the receipt that they have read: from the moment a cost is handed in until it is a draft
-- again, nobody puts another file in its place. Devices know a receipt by its size. Where another file still lies there,
-- the device with the right one sends it later, and until then there is nothing to read.
create function private.handed_in_receipt(cost public.submitted_expenses) returns text
language sql stable security definer set search_path = '' as $$
  select version from storage.objects
  where bucket_id = 'receipts' and name = cost.crew_uid || '/' || cost.receipt
    and metadata ->> 'size' = coalesce(cost.details ->> 'attachmentBytes', metadata ->> 'size')
$$;

create function private.note_receipt() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.receipt_version := case new.status
    when 'draft' then null
    when 'submitted' then private.handed_in_receipt(new)
    else coalesce(old.receipt_version, private.handed_in_receipt(new)) end;
  return new;
end $$;
create trigger note_receipt before insert or update on public.submitted_expenses
  for each row execute function private.note_receipt();
update public.submitted_expenses set status = status;

-- Whoever was about to answer has not read it yet.
create function private.take_late_receipt() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.submitted_expenses as cost set version = cost.version + 1
  where crew_uid = auth.uid() and crew_uid || '/' || receipt = new.name and status <> 'draft'
    and receipt_version is null and private.handed_in_receipt(cost) is not null;
  return null;
end $$;
create trigger take_late_receipt after insert or update of version on storage.objects
  for each row when (new.bucket_id = 'receipts') execute function private.take_late_receipt();

drop policy "project owners read handed-in receipts" on storage.objects;
create policy "project owners read handed-in receipts" on storage.objects for select to authenticated
  using (bucket_id = 'receipts' and version in (
    select receipt_version from public.submitted_expenses where owner_uid = (select auth.uid())));

revoke execute on function private.handed_in_receipt from public;
