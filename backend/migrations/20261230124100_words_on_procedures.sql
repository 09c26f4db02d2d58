-- What procedures do whose text says it nowhere, or only to somebody who has it all before them. The reference of the
-- backend shows these words.
comment on function public.cancel_quote is
  'Cancels a sent quote by a document with a number of its own; who doesn''t know of the customer''s answer yet is told of it first';
comment on function public.count_my_recovery_codes is
  'How many recovery codes the caller has left';
comment on function public.decline_gear_request is
  'The owner of the gear says no';
comment on function public.decline_invite is
  'Says no to an invitation that was sent to the caller''s own address';
comment on function public.delete_my_account is
  'Closes the caller''s account at once and tells the members of their projects; it is erased 30 days later';
comment on function public.get_account_status is
  'What an assistant may know of the account: name, rights of its key, last sync, number of projects';
comment on function public.get_einvoice_inbox is
  'The private address to which the caller''s suppliers send invoices; made with the first call';
comment on function public.get_help_feedback_stats is
  'How many people found each help topic helpful, for administrators';
comment on function public.get_help_search_analytics is
  'What people search for in the help, most frequent first, for administrators';
comment on function public.get_help_zero_result_queries is
  'Searches of the help that found nothing, for administrators';
comment on function public.get_my_encryption_seed is
  'What the caller''s devices derive their keys from; made once, and never changed';
comment on function public.get_my_sessions is
  'Where the caller is signed in, the latest first';
comment on function public.get_public_profile_by_email is
  'Finds a person by their whole address, at most 60 times an hour';
comment on function public.halt_gear_request is
  'The owner of the gear asks for time: the request ends after a week without another answer';
comment on function public.import_document is
  'Keeps what an assistant has read for the caller until they have looked at it';
comment on function public.is_administrator is
  'Whether the caller runs this installation';
comment on function public.issue_invoice_number is
  'Gives an invoice the next number of the default company; asked again for the same document, it answers the same number';
comment on function public.list_my_files is
  'Names, sizes and types of the caller''s files, in all buckets or in those that are named';
comment on function public.note_call_sheet is
  'Says what project a call sheet belongs to that the caller has published, so that all its editors can renew it';
comment on function public.record_mahnung_sent is
  'Notes with which mail a reminder went out';
comment on function public.replace_my_recovery_codes is
  'Puts new recovery codes in place of the old ones; only their hashes are kept';
comment on function public.reset_auth_rate_limit is
  'Forgets the caller''s own wrong passwords once they have signed in';
comment on function public.resolve_gear_request_cancellation is
  'Accepts that agreed gear is cancelled, or lets the agreement stand; whoever asked may take that back';
comment on function public.revoke_my_other_sessions is
  'Signs the caller out everywhere else';
comment on function public.revoke_my_session is
  'Signs the caller out on one device';
comment on function public.rotate_einvoice_inbox is
  'Gives the caller a new private address for invoices; the old one ends';
comment on function public.search_public_profiles is
  'Finds up to 20 people by a part of their name, without their addresses';
comment on function public.send_gear_request_counter_offer is
  'Whoever asked for gear names other prices';
comment on function public.send_gear_request_quote is
  'The owner of the gear names prices for what was asked for';
comment on function public.server_time is
  'The server''s clock, by which edits of several devices are compared';
comment on function public.agree_gear_request is
  'Takes the owner''s quote; the prices go into the project''s budget, also where the caller may not see it';
comment on function public.export_my_rows is
  'All rows that the server keeps about the caller, by table';
comment on function public.get_last_snapshot is
  'The last state of a project that is no longer shared, for its owner alone';
comment on function public.get_public_profiles_by_ids is
  'Names and pictures of up to 200 people; addresses stay with those who know them';
comment on function public.get_rental_catalog is
  'What the public page of a rental catalogue shows';
comment on function public.get_shared_page is
  'What the public page of a project shows, and nothing else of that project';
comment on function public.hand_in_gear_prices is
  'Puts the prices of the caller''s own gear into a project''s budget, also where the caller may not see it';
comment on function public.issue_company_number is
  'Gives a document of one company the next number of its kind';
comment on function public.issue_mahnung is
  'Notes that a reminder went out, once for each invoice and stage';
comment on function public.issue_order_paper_number is
  'Gives an order confirmation or a delivery note the next number of this year';
comment on function public.issue_quote_number is
  'Gives a quote the next number of its own series';
comment on function public.list_gear_requests is
  'Gear requests that the caller wrote or received, the latest first';
comment on function public.list_my_connections is
  'People with whom the caller is connected, and those who were asked; of these only the address';
comment on function public.list_my_invites is
  'Projects to which the caller is invited, with the name or address of who invites';
comment on function public.list_my_synced_files is
  'Files that the caller''s devices have sent, some at a time';
comment on function public.publish_quote is
  'Puts a quote behind a link where its customer can answer; safe to repeat';
comment on function public.review_runtime_feedback is
  'Accepts or refuses a runtime that somebody measured; nobody accepts their own';
comment on function public.send_public_gear_quote is
  'Answers a request from the public catalogue with prices and a link; the link before ends';
comment on function public.withdraw_my_consent is
  'Takes back a consent, and erases what was kept because of it';
comment on function public.withdraw_quote_link is
  'Closes a quote''s link, unless the customer has answered meanwhile';
