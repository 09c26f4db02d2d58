-- The address of a sheet holds the name of its project: it goes with the sheet.
create function private.forget_call_sheet() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.call_sheets where path = old.name;
  return null;
end $$;
create trigger forget_call_sheet after delete on storage.objects
  for each row when (old.bucket_id = 'call-sheets') execute function private.forget_call_sheet();
delete from private.call_sheets
where path not in (select name from storage.objects where bucket_id = 'call-sheets');
