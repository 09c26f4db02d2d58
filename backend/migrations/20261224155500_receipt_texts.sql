insert into private.sync_types values ('receiptTexts') on conflict do nothing;
