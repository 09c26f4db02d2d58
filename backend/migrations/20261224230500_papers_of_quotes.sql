-- The server opens the paper of a quote for whoever has its link, with rights of its own. The path comes from the
-- seller's device: it leads to the papers of this quote, and to no others.
update public.public_quotes set paper = ''
where regexp_replace(paper, '[0-9a-z]+\.pdf$', '') not in ('', uid::text || '/' || quote_id || '/');
alter table public.public_quotes
  add constraint paper_of_this_quote
    check (regexp_replace(paper, '[0-9a-z]+\.pdf$', '') in ('', uid::text || '/' || quote_id || '/')),
  -- In an address these would lead elsewhere.
  add constraint id_without_path check (quote_id !~ '[/\\%?#]' and quote_id !~ '^\.+$') not valid;
