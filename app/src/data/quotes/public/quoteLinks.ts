import { hashText } from '@common/hashes'
import { toHex } from '@common/toHex'
import type { SupabaseClient } from '@supabase/supabase-js'
import { randomToken } from '@/shared/utils/randomToken'
import { type PublishedQuote, toPublicQuote } from './toPublicQuote'

type Client = Pick<SupabaseClient, 'rpc' | 'storage'>

const papers = 'quote-papers'

/** Each file stands under its hash, so the same one may be sent twice. */
async function uploadPaper(client: Client, uid: string, quoteId: string, paper: Blob): Promise<string> {
  const hash = toHex(new Uint8Array(await crypto.subtle.digest('SHA-256', await paper.arrayBuffer())))
  const path = `${uid}/${quoteId}/${hash}.pdf`
  const { error } = await client.storage.from(papers).upload(path, paper, { contentType: 'application/pdf' })
  if (error && !/exists|duplicate/i.test(error.message)) throw error
  return path
}

interface Publishing extends PublishedQuote {
  uid: string
  /** The PDF as it is sent. */
  paper: Blob
  /** The hash of what the quote offers. */
  contentHash: string
  /** The token of an earlier try, if there was one. */
  token?: string | null | undefined
  /** Where the seller is: there the last day ends at midnight. */
  timeZone?: string
}

/**
 * Puts a quote that has its number before the customer. Answers the token of its link, which the quote has to keep: the
 * server knows only its hash. Safe to repeat. Refusals have the code "no_number", "cancelled", "no_postal_code",
 * "link_ended", "answered" (another version of it) or "42501" (no consent to sync).
 */
export async function publishQuote(
  client: Client,
  { uid, paper, contentHash, token, timeZone, ...source }: Publishing,
): Promise<string> {
  const { id, validUntil } = source.quote
  const linkToken = token || randomToken()
  await client
    .rpc('publish_quote', {
      p_quote_id: id,
      p_quote: toPublicQuote(source),
      p_content_hash: contentHash,
      p_paper: await uploadPaper(client, uid, id, paper),
      p_last_day: validUntil,
      p_token_hash: await hashText(linkToken),
      ...(timeZone && { p_time_zone: timeZone }),
    })
    .throwOnError()
  return linkToken
}

/**
 * Gives a quote that waits for its answer a new last day; its number and links stay. `paper` is the PDF with that day.
 * Refused with the code "closed" once it was answered, withdrawn or cancelled.
 */
export async function extendQuoteLink(
  client: Client,
  { uid, quoteId, lastDay, paper }: { uid: string; quoteId: string; lastDay: string; paper?: Blob },
): Promise<void> {
  const path = paper && (await uploadPaper(client, uid, quoteId, paper))
  await client
    .rpc('extend_quote_link', { p_quote_id: quoteId, p_last_day: lastDay, p_paper: path ?? null })
    .throwOnError()
}

/**
 * Ends all links to a quote for good. Forget its token: only a new one opens it again. Whoever opens it reads the number of
 * the quote that replaces it, if there is one.
 */
export async function withdrawQuoteLink(client: Client, quoteId: string, replacedBy?: string): Promise<void> {
  await client
    .rpc('withdraw_quote_link', { p_quote_id: quoteId, ...(replacedBy && { p_replaced_by: replacedBy }) })
    .throwOnError()
}
