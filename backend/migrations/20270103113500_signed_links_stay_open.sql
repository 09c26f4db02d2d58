-- Whoever has signed by a link goes on reading there what they signed, also when the contract has changed since. A link that
-- ends unsigned still opens nothing, and what it carried is gone.
create or replace function private.end_signing_link() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.ended := coalesce(old.ended, new.ended);
  if new.signature is null then
    new.contract := null;
  elsif old.ended is null then
    -- Others who manage the project may have signed in its shared copy, which is taken back next.
    new.countersignature := coalesce(new.countersignature, (
      select signature_producer from public.contracts as shared
      where id = new.contract_id and private.shows_shared_text(new, shared)));
  end if;
  return new;
end $$;

create or replace function public.check_signing_link(
  link_token_hash text, postal_code text default null, link_password_hash text default null, network_hash text default ''
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  link public.contract_signing_links;
  own private.wrong_signing_answers;
  reader text;
  known_code text;
begin
  -- Of many guesses sent at once each waits for the one before it.
  select * into link from public.contract_signing_links where token_hash = link_token_hash for update;
  if link.id is null then return '{"state": "missing"}'; end if;
  if link.ended is not null and (link.signature is null or link.contract is null) then
    return jsonb_build_object('state', link.ended);
  end if;
  if link.expires_at <= now() and link.signature is null then return '{"state": "expired"}'; end if;
  reader := concat_ws(' ', 'signing link', link.id, check_signing_link.network_hash);
  select * into own from private.wrong_signing_answers as wrong
  where link_id = link.id and wrong.network_hash = check_signing_link.network_hash;
  if private.is_known_place(reader) then link.locked_until := null; end if;
  link.locked_until := greatest(link.locked_until, own.locked_until);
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
    perform private.keep_place(reader);
    delete from private.wrong_signing_answers as wrong
    where link_id = link.id and wrong.network_hash = check_signing_link.network_hash;
    if link.signature is null then
      return jsonb_build_object('state', 'open', 'linkId', link.id, 'contract', link.contract, 'expiresAt', link.expires_at);
    end if;
    return jsonb_build_object('state', 'signed', 'expiresAt', link.expires_at, 'ended', link.ended,
      'contract', link.contract || jsonb_build_object(
      'signatureContractor', link.signature,
      'signatureProducer', coalesce(link.countersignature, nullif(link.contract -> 'signatureProducer', 'null'), (
        -- Others who manage the project may have signed in its shared copy.
        select signature_producer from public.contracts as shared
        where id = link.contract_id and private.shows_shared_text(link, shared)))));
  end if;
  update public.contract_signing_links
  set wrong_tries = wrong_tries + 1, locked_until = coalesce(private.lock_after(wrong_tries + 1, 25), locked_until)
  where id = link.id;
  insert into private.wrong_signing_answers as wrong (link_id, network_hash)
  values (link.id, check_signing_link.network_hash)
  on conflict on constraint wrong_signing_answers_pkey do update
  set wrong_tries = wrong.wrong_tries + 1, locked_until = private.lock_after(wrong.wrong_tries + 1, 5)
  returning locked_until into link.locked_until;
  if link.locked_until is null then return '{"state": "wrong"}'; end if;
  return jsonb_build_object('state', 'locked', 'seconds', ceil(extract(epoch from link.locked_until - now())));
end $$;
