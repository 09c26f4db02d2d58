-- What devices may call says what it does, for whoever reads the database or its documents.
comment on function public.plan_reminders is
  'Puts a plan of reminders in the place of the last one; false where this person gets none with the application closed';
