-- Files that go with mails which people write themselves, such as invoices: <owner>/<random id>.
insert into storage.buckets (id, name, file_size_limit, allowed_mime_types)
values ('letter-files', 'letter-files', 15 * 1024 * 1024, '{application/pdf, application/xml}');
create policy "own letter files" on storage.objects to authenticated
  using (bucket_id = 'letter-files' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'letter-files' and (storage.foldername(name))[1] = (select auth.uid())::text);

-- What such a mail has beyond its first recipient: who else gets it, who gets the answers, where its files are.
alter table private.mails add column letter jsonb;

-- Each was taken once, however often a device that missed the answer asks again.
create table private.letters (
  sender uuid not null references auth.users on delete cascade,
  client_token text not null check (length(client_token) between 1 and 200),
  -- Of the document, the recipients and the words.
  content_hash text not null,
  message_id text not null,
  created_at timestamptz not null default now(),
  primary key (sender, client_token)
);
create index on private.letters (sender, created_at);

-- Answers under which id the mail leaves: the first one's, where it was sent before.
create function public.queue_letter(sender uuid, client_token text, content_hash text, letter jsonb) returns text
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  known text;
  person record;
  reached text;
begin
  select email, email_confirmed_at into person from auth.users where id = $1 for update; -- one at a time
  select message_id into known from private.letters
  where letters.sender = $1 and (letters.client_token = $2
    or (letters.content_hash = $3 and created_at > clock_timestamp() - interval '60 seconds'))
  order by letters.client_token = $2 desc limit 1;
  if known is not null then
    insert into private.letters values ($1, $2, $3, known) on conflict do nothing;
    return known;
  end if;
  if person.email_confirmed_at is null then
    perform private.refuse(403, 'email_not_confirmed', 'Confirm your address first: it gets the answers.');
  end if;
  for reached in
    select distinct lower(address) from jsonb_array_elements_text(
      ($4 -> 'to') || ($4 -> 'cc') || ($4 -> 'bcc')) as address order by 1
  loop
    if private.count_try(concat('letters by ', $1, ' to ', reached), 10, 3600) > 0 then
      perform private.refuse(429, 'too_many_to_one', 'One address gets 10 mails an hour at most.');
    end if;
  end loop;
  if private.count_try(concat('letters by ', $1), 200, 86400) > 0 then
    perform private.refuse(429, 'too_many_today', 'An account sends 200 mails a day at most.');
  end if;
  insert into private.letters values ($1, $2, $3, $4 ->> 'messageId');
  insert into private.mails (recipient, kind, language, details, letter)
  values ($4 -> 'to' ->> 0, 'letter', 'en',
    jsonb_build_object('subject', $4 ->> 'subject', 'text', $4 ->> 'text'),
    ($4 - 'subject' - 'text') || jsonb_build_object(
      'sender', person.email,
      'cc', ($4 -> 'cc') || case when ($4 ->> 'ccSelf')::boolean then jsonb_build_array(person.email) else '[]' end));
  return $4 ->> 'messageId';
end $$;

-- Files of mails that have left, or never will.
create function public.list_old_letter_files() returns setof text
language sql stable security definer set search_path = '' as $$
  select name from storage.objects
  where bucket_id = 'letter-files' and created_at < now() - interval '30 days' limit 1000
$$;
revoke execute on function public.queue_letter, public.list_old_letter_files from public;
grant execute on function public.queue_letter, public.list_old_letter_files to service_role;

-- The mail of a reminder has left.
alter table public.issued_reminders add column message_id text check (length(message_id) <= 500);
create function public.record_mahnung_sent(p_invoice_id text, p_mahnung_id text, p_message_id text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  update public.issued_reminders set message_id = coalesce(message_id, p_message_id)
  where uid = auth.uid() and letter_id = p_mahnung_id and invoice_id = p_invoice_id;
  if not found then
    raise exception 'Reminder not found' using errcode = 'P0002';
  end if;
end $$;
revoke execute on function public.record_mahnung_sent from public;
grant execute on function public.record_mahnung_sent to authenticated;
