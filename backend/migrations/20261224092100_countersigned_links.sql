-- Whoever signed by a link finds the contract under it for as long as it holds, with both signatures once there are two.
-- The server can't open people's own contracts, so the sender's device brings the second signature.
alter table public.contract_signing_links
  add column countersignature jsonb check (octet_length(countersignature::text) <= 1500000);
grant select (countersignature), update (countersignature) on public.contract_signing_links to authenticated;

create or replace function public.check_signing_link(link_token_hash text, postal_code text default null, link_password_hash text default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  link public.contract_signing_links;
  known_code text;
  wrong int;
begin
  -- Of many guesses sent at once each waits for the one before it.
  select * into link from public.contract_signing_links where token_hash = link_token_hash for update;
  if link.id is null then return '{"state": "missing"}'; end if;
  if link.ended is not null then return jsonb_build_object('state', link.ended); end if;
  if link.expires_at <= now() and link.signature is null then return '{"state": "expired"}'; end if;
  if link.locked_until > now() then
    return jsonb_build_object('state', 'locked', 'seconds', ceil(extract(epoch from link.locked_until - now())));
  end if;
  known_code := private.plain_postal_code(link.contract #>> '{formData,contractor,zip}');
  if postal_code is null and link_password_hash is null then
    return jsonb_build_object('state', 'closed', 'requiresPostalCode', known_code <> '',
      'requiresPassword', link.password_hash is not null);
  end if;
  if (known_code = '' or known_code = private.plain_postal_code(postal_code))
    and (link.password_hash is null or link.password_hash is not distinct from link_password_hash) then
    update public.contract_signing_links set wrong_tries = 0, locked_until = null where id = link.id;
    if link.signature is null then
      return jsonb_build_object('state', 'open', 'linkId', link.id, 'contract', link.contract, 'expiresAt', link.expires_at);
    end if;
    return jsonb_build_object('state', 'signed', 'expiresAt', link.expires_at, 'contract', link.contract || jsonb_build_object(
      'signatureContractor', link.signature,
      'signatureProducer', coalesce(link.countersignature, nullif(link.contract -> 'signatureProducer', 'null'), (
        -- Others who manage the project may have signed in its shared copy.
        select signature_producer from public.contracts
        where id = link.contract_id and creator_uid = link.created_by and content_hash = link.content_hash))));
  end if;
  wrong := link.wrong_tries + 1;
  update public.contract_signing_links
  set wrong_tries = wrong,
    locked_until = case when wrong % 5 = 0 then now() + interval '15 minutes' * power(2, least(wrong / 5 - 1, 10)) end
  where id = link.id
  returning locked_until into link.locked_until;
  if link.locked_until is null then return '{"state": "wrong"}'; end if;
  return jsonb_build_object('state', 'locked', 'seconds', ceil(extract(epoch from link.locked_until - now())));
end $$;
