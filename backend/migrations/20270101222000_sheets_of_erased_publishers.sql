-- The file of a call sheet goes with the account of whoever published it. That its address belongs to a project of others
-- stays known, so that they can put the sheet back where the crew looks.
alter table private.call_sheets
  alter column published_by drop not null,
  drop constraint call_sheets_published_by_fkey,
  add constraint call_sheets_published_by_fkey
    foreign key (published_by) references auth.users on delete set null;

create or replace function public.erase_account(owner uuid) returns void
language sql security definer set search_path = '' as $$
  delete from auth.users where id in (select uid from private.deletions where uid = owner);
  delete from private.call_sheets as sheet
  where published_by is null and not (is_by_member and private.is_sheet_of_project(sheet));
$$;
