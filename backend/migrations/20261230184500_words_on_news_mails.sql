-- What devices may call says what it does, for whoever reads the database or its documents.
comment on function public.set_my_news_mails is
  'Whether mails of one kind repeat to the caller what the bell tells; the other kinds stay as they are.';
