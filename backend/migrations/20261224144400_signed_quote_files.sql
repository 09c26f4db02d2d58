-- The server makes the signed PDF of a quote, but it belongs to the seller: it is exported and erased with their files.
create function public.own_signed_quote(p_uid uuid, p_quote_id text) returns void
language sql security definer set search_path = '' as $$
  update storage.objects set owner_id = p_uid::text
  where bucket_id = 'quote-papers' and name = concat_ws('/', p_uid, p_quote_id, 'signed.pdf')
$$;
revoke execute on function public.own_signed_quote from public;
grant execute on function public.own_signed_quote to service_role;
