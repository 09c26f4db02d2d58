-- What people order in the accessories store. Only the payment provider's signed messages make an order.
create table public.accessories_orders (
  id uuid primary key,
  number bigint generated always as identity (start with 1001) unique,
  user_id uuid not null references auth.users on delete cascade,
  status text not null check (status in
    ('pending', 'processing', 'paid', 'shipped', 'delivered', 'cancelled', 'refunded')),
  -- [{productId, quantity, priceCents, colors, size, customization}]
  items jsonb not null,
  goods_cents int not null,
  shipping_cents int not null,
  total_cents int not null,
  currency text not null default 'EUR',
  shipping_country text not null,
  -- As the payment provider asked for it.
  shipping_address jsonb,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.accessories_orders (user_id, number desc);
call private.register_table('accessories_orders', owner_column => 'user_id');
grant select on public.accessories_orders to authenticated;
create policy "own orders" on public.accessories_orders for select to authenticated
  using (user_id = (select auth.uid()));

-- Carts on their way to the payment provider, one for each state of a cart: whoever presses twice pays once.
create table private.accessories_checkouts (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  cart_hash text not null,
  -- What the order will hold: {items, goods_cents, shipping_cents, total_cents, shipping_country}.
  details jsonb not null,
  -- The provider's page.
  address text,
  expires_at timestamptz not null default now() + interval '23 hours',
  unique (user_id, cart_hash)
);

-- Answers {id, address, expires_at}: without an address the payment provider has to be asked for one.
create function public.begin_accessories_checkout(person uuid, cart_hash text, details jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  checkout private.accessories_checkouts;
begin
  if private.count_try(concat('checkouts of ', person), 30, 3600) > 0 then
    perform private.refuse(429, 'too_many_checkouts', 'Too many checkouts. Try again in an hour.');
  end if;
  -- A message about one that has ended may come days later.
  delete from private.accessories_checkouts where expires_at < now() - interval '14 days';
  update private.accessories_checkouts set cart_hash = concat(id, ' ended')
  where user_id = $1 and cart_hash = $2 and expires_at < now();
  insert into private.accessories_checkouts (user_id, cart_hash, details) values ($1, $2, $3) on conflict do nothing;
  select * into checkout from private.accessories_checkouts where user_id = $1 and cart_hash = $2;
  return jsonb_build_object('id', checkout.id, 'address', checkout.address,
    'expires_at', extract(epoch from checkout.expires_at)::bigint);
end $$;

create function public.note_accessories_checkout(checkout uuid, address text) returns void
language sql security definer set search_path = '' as $$
  update private.accessories_checkouts set address = $2 where id = $1
$$;

create function public.get_accessories_checkout(checkout uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  select details from private.accessories_checkouts where id = $1
$$;

-- The provider says so twice, late, or in another order: there is one order, and what is paid stays paid. `mail` has
-- {recipient, language, subject, text}, where "{number}" stands for the number of the order. Answers whether it is new.
create function public.complete_accessories_checkout(checkout uuid, is_paid boolean, address jsonb, mail jsonb)
returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  number text;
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
  -- The same cart may be ordered again.
  update private.accessories_checkouts set cart_hash = concat(id, ' ended') where id = $1;
  insert into private.mails (recipient, kind, language, details)
  values (mail ->> 'recipient', 'notification', mail ->> 'language', jsonb_build_object(
    'subject', replace(mail ->> 'subject', '{number}', number), 'text', replace(mail ->> 'text', '{number}', number)
  ));
  return true;
end $$;

-- Only what nobody has paid ends.
create function public.end_accessories_checkout(checkout uuid) returns void
language sql security definer set search_path = '' as $$
  update private.accessories_checkouts set cart_hash = concat(id, ' ended') where id = $1;
  update public.accessories_orders set status = 'cancelled', updated_at = now() where id = $1 and status = 'pending'
$$;

revoke execute on function public.begin_accessories_checkout, public.note_accessories_checkout,
  public.get_accessories_checkout, public.complete_accessories_checkout, public.end_accessories_checkout from public;
grant execute on function public.begin_accessories_checkout, public.note_accessories_checkout,
  public.get_accessories_checkout, public.complete_accessories_checkout, public.end_accessories_checkout to service_role;
