-- Files that go with a mail: [{filename, content}], all of them text.
alter table private.mails add column attachments jsonb not null default '[]';

-- What anybody sends from the page of the client production. It reaches one address only, which the server names.
create function public.queue_prompt_mail(recipient text, sender_address text, subject text, text text, files jsonb)
returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  if private.count_try(concat('prompts from ', sender_address), 10, 3600) > 0
    or private.count_try('prompts', 60, 3600) > 0 then
    return false;
  end if;
  insert into private.mails (recipient, kind, language, details, attachments)
  values (recipient, 'notification', 'de', jsonb_build_object('subject', subject, 'text', text), files);
  return true;
end $$;
revoke execute on function public.queue_prompt_mail from public;
grant execute on function public.queue_prompt_mail to service_role;
