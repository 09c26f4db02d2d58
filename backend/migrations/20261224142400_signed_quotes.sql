-- A customer who signed on the seller's screen has accepted, at the link too. Answers as `answer_quote` does, or
-- "unpublished" where there is no link. The same signature may be told again.
create function public.accept_signed_quote(p_quote_id text, p_answer jsonb, p_total text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := auth.uid();
  shown_hash text;
begin
  if not private.may_act() then
    raise exception 'Not authenticated' using errcode = '28000';
  end if;
  select content_hash into shown_hash from public.public_quotes where uid = me and quote_id = p_quote_id;
  if shown_hash is null then return '{"state": "unpublished"}'; end if;
  return public.answer_quote(me, p_quote_id, jsonb_build_object('answer', 'accepted', 'content_hash', shown_hash,
    'alternatives', coalesce(p_answer -> 'alternatives', '{}'), 'options', coalesce(p_answer -> 'options', '[]'),
    'signer_name', p_answer -> 'signer_name', 'signature', p_answer -> 'signature'), p_total);
end $$;
revoke execute on function public.accept_signed_quote from public;
grant execute on function public.accept_signed_quote to authenticated;
