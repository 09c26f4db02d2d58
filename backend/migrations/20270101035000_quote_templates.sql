insert into private.sync_types values ('quoteTemplates') on conflict do nothing;
