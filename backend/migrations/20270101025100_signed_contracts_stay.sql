-- What both sides have signed stays readable for both, also once its writer takes it back or sends another text. And one
-- hash means one text for good: whoever signs by it has read no other.

-- Of each text that was ever put before somebody. It outlives the contract, whose id could come again.
create table private.contract_texts (
  contract_id text not null,
  content_hash text not null,
  text_hash text not null,
  primary key (contract_id, content_hash)
);
create function private.hash_contract_text(form_data jsonb, tariff_id text, language text) returns text
language sql immutable set search_path = '' as $$
  select encode(sha256(convert_to(jsonb_build_array(form_data, tariff_id, language)::text, 'utf8')), 'hex')
$$;
insert into private.contract_texts
select id, content_hash, private.hash_contract_text(form_data, tariff_id, language)
from public.contracts where status <> 'draft';

-- As devices keep them, the oldest first.
alter table public.contracts add column signed_versions jsonb not null default '[]'
  check (octet_length(signed_versions::text) <= 10000000);

create function private.is_settled(contract public.contracts) returns boolean
language sql immutable set search_path = '' as $$
  select contract.analog_file is not null
    or contract.signature_producer is not null and contract.signature_contractor is not null
$$;

-- Takes back a text that no longer holds. One that both sides have signed is a draft too, but goes on saying what it says.
create or replace function public.take_contract_back(contract_id text, replaced_hash text) returns void
language sql security definer set search_path = '' as $$
  update public.contracts as known
  set status = 'draft',
    form_data = case when private.is_settled(known) then form_data else '{}' end,
    signature_producer = case when private.is_settled(known) then signature_producer end,
    signature_contractor = case when private.is_settled(known) then signature_contractor end
  where private.may_act() and id = contract_id and creator_uid = auth.uid() and content_hash = replaced_hash
$$;

create or replace function public.share_contract(contract jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := auth.uid();
  project text := contract ->> 'project_id';
  given_id text := contract ->> 'id';
  given_hash text := contract ->> 'content_hash';
  given_text text := private.hash_contract_text(contract -> 'form_data', contract ->> 'tariff_id', contract ->> 'language');
  shared public.contracts;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  elsif not private.has_consented('cloud_sync') then
    raise exception 'consent_required' using errcode = '42501';
  elsif not exists (select from private.my_projects() as mine where mine = project) then
    perform private.refuse(403, 'no_member', 'Only members of a project send contracts there.');
  end if;
  -- A text or scan that replaces what both sides have signed begins without signatures.
  update public.contracts as known
  set signature_producer = null, signature_contractor = null, analog_file = null,
    signed_versions = signed_versions || jsonb_build_object('id', gen_random_uuid(), 'replacedAt', now(),
      'formData', form_data, 'language', language, 'tariffId', tariff_id, 'signatureProducer', signature_producer,
      'signatureContractor', signature_contractor, 'analogFile', analog_file)
  where id = given_id and creator_uid = me and status = 'draft' and private.is_settled(known)
    and (content_hash <> given_hash or analog_file <> contract ->> 'analog_file');
  insert into public.contracts as known
    (id, project_id, creator_uid, sent_by, contractor_uid, form_data, tariff_id, language, content_hash, analog_file)
  values (given_id, project, me, me,
    -- A stranger gets no contracts.
    (select uid from public.project_members where project_id = project and uid::text = contract ->> 'contractor_uid'),
    contract -> 'form_data', contract ->> 'tariff_id', contract ->> 'language', given_hash, contract ->> 'analog_file')
  on conflict (id) do update
  set status = 'pending_signature', sent_by = me, contractor_uid = excluded.contractor_uid,
    form_data = excluded.form_data, tariff_id = excluded.tariff_id, language = excluded.language,
    content_hash = excluded.content_hash, analog_file = coalesce(known.analog_file, excluded.analog_file)
  where known.creator_uid = me and known.project_id = excluded.project_id
    and (known.status = 'draft' or known.content_hash = excluded.content_hash)
  returning * into shared;
  insert into private.contract_texts values (given_id, given_hash, given_text) on conflict do nothing;
  if shared.id is null or given_text <> (
    select text_hash from private.contract_texts where contract_id = given_id and content_hash = given_hash
  ) then
    perform private.refuse(409, 'changed', 'Another version of this contract waits for its signatures.');
  end if;
  -- Somebody may have signed by a link before the project was shared.
  update public.contracts set signature_contractor = link.signature
  from public.contract_signing_links as link
  where contracts.id = shared.id and signature_contractor is null and link.contract_id = shared.id
    and link.ended is null and link.signature is not null and private.shows_shared_text(link, shared);
  return (select to_jsonb(stored) from public.contracts as stored where id = shared.id);
end $$;

revoke execute on function private.hash_contract_text, private.is_settled from public;
