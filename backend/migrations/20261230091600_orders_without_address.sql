-- A payment may come without an e-mail address: the confirmation then goes to that of the buyer's account.
create or replace function public.complete_accessories_checkout(checkout uuid, is_paid boolean, address jsonb, mail jsonb)
returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  number text;
  recipient text := mail ->> 'recipient';
begin
  insert into public.accessories_orders
    (id, user_id, status, items, goods_cents, shipping_cents, total_cents, shipping_country, shipping_address)
  select id, user_id, case when is_paid then 'paid' else 'pending' end, details -> 'items',
    (details ->> 'goods_cents')::int, (details ->> 'shipping_cents')::int, (details ->> 'total_cents')::int,
    details ->> 'shipping_country', $3
  from private.accessories_checkouts where id = $1
  on conflict do nothing
  returning accessories_orders.number::text into number;
  if number is null then
    update public.accessories_orders set status = 'paid', updated_at = now()
    where id = $1 and is_paid and status in ('pending', 'cancelled');
    return false;
  end if;
  if recipient is null then
    select person.email into recipient
    from private.accessories_checkouts as known join auth.users as person on person.id = known.user_id
    where known.id = $1;
  end if;
  -- The same cart may be ordered again.
  update private.accessories_checkouts set cart_hash = concat(id, ' ended') where id = $1;
  -- Whoever has no address at all finds the order in the shop.
  insert into private.mails (recipient, kind, language, details)
  select recipient, 'notification', mail ->> 'language', jsonb_build_object(
    'subject', replace(mail ->> 'subject', '{number}', number), 'text', replace(mail ->> 'text', '{number}', number)
  ) where recipient is not null;
  return true;
end $$;
