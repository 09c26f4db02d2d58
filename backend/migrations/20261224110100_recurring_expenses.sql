insert into private.sync_types values ('recurringExpenses') on conflict do nothing;
