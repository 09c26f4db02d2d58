-- Who opens the mail with an earlier quote for gear learns that there is a newer one. Nobody accepts by the old link what
-- they have read there: its price may be another by now.
create table private.former_gear_quote_links (
  token_hash text primary key,
  request_id uuid not null references public.gear_requests on delete cascade
);
create index on private.former_gear_quote_links (request_id);

create function private.keep_former_gear_quote_link() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- The link also goes with its request.
  insert into private.former_gear_quote_links (token_hash, request_id)
  select old.token_hash, request.id from public.gear_requests as request where request.id = old.request_id
  on conflict do nothing;
  return null;
end $$;
revoke execute on function private.keep_former_gear_quote_link from public;
create trigger keep_former after delete on private.gear_quote_links
for each row execute function private.keep_former_gear_quote_link();

create or replace function public.open_gear_quote(link_token_hash text, address text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  link private.gear_quote_links;
  request public.gear_requests;
  quote public.gear_request_quotes;
  is_off boolean;
begin
  perform private.limit_gear_quote_links(address);
  select * into link from private.gear_quote_links where token_hash = link_token_hash;
  if link.request_id is null then
    return jsonb_build_object('state', case when exists (
      select from private.former_gear_quote_links as former where former.token_hash = link_token_hash
    ) then 'replaced' else 'missing' end);
  end if;
  select * into request from public.gear_requests where id = link.request_id;
  is_off := private.is_called_off(request, link.answer);
  if link.answer is null and link.expires_at <= now() and not is_off then return '{"state": "expired"}'; end if;
  select * into quote from public.gear_request_quotes where request_id = link.request_id order by version desc limit 1;
  return jsonb_build_object('state', case when is_off then 'cancelled' else coalesce(link.answer, 'open') end,
    'supplier', link.supplier, 'ownerName', private.name_of_person(request.owner_user_id),
    'projectTitle', request.project_title, 'requesterName', request.requester_name, 'shootStart', request.shoot_start,
    'shootEnd', request.shoot_end, 'items', quote.items_snapshot, 'message', quote.message, 'currency', request.currency,
    'taxRate', request.tax_rate, 'changedAt', request.changed_at, 'expiresAt', link.expires_at,
    'reason', case when is_off then coalesce(request.halt_message, (select letter.message
      from public.gear_request_messages as letter where letter.request_id = request.id and type = 'cancellation'
      order by letter.created_at desc limit 1)) end);
end $$;
