-- The versions of the terms that quotes name.
insert into private.sync_types values ('quoteTerms') on conflict do nothing;
