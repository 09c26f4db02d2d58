/*
 * Asks the server about a quote's public link in two steps and turns its refusals into typed
 * errors. The first step sends the token alone and learns whose quote it is; the second adds the
 * postal code and gets the quote itself. Both go through the same call, whose outcome is then
 * classified before a field of the answer is used. A page can tell by the class of the error
 * whether to ask again, wait, or say that the link has ended or doesn't exist.
 */
import type { PublicQuote } from '@common/sales/publicQuote'
import { reportError } from '@/shared/services/logger'
import { readFunctionRefusal } from '@/shared/utils/readFunctionRefusal'
import { record } from '@/shared/utils/shape'
import type { FunctionsClient } from './functionsClient'
import { type Lockout, parseRetryAfter } from './parseRetryAfter'

/** The postal code is wrong, or there were too many wrong ones. */
export class PostalCodeChallengeError extends Error {
  override name = 'PostalCodeChallengeError'
  readonly locked: boolean
  readonly detail: string
  readonly lockout: Lockout
  /**
   * Without a lockout from the caller both of its fields are null, so readers of `lockout` need no
   * check for undefined.
   */
  constructor(locked: boolean, detail: string, lockout = parseRetryAfter(null)) {
    super(detail || 'Postal code challenge failed')
    this.locked = locked
    this.detail = detail
    this.lockout = lockout
  }
}

export class PublicLinkExpiredError extends Error {
  override name = 'PublicLinkExpiredError'
  /** "withdrawn" or "expired" */
  readonly code: string
  /** The number of the quote that holds in its place. */
  readonly replacedBy: string
  /**
   * The defaults also step in when undefined is passed, which is how classifyError hands over a
   * code or number that isn't a string.
   */
  constructor(message: string, code = 'expired', replacedBy = '') {
    super(message)
    this.code = code
    this.replacedBy = replacedBy
  }
}

export class PublicLinkNotFoundError extends Error {
  override name = 'PublicLinkNotFoundError'
}

/** What `functions.invoke` answers. */
interface Call {
  data?: unknown
  error?: { message?: string; status?: number; context?: unknown } | null
}

const statusIn = (value: unknown): number | undefined => {
  const { status } = record(value)
  return typeof status === 'number' ? status : undefined
}

/** Throws what went wrong. With `allowsChallenge` an answer that only asks for the postal code is fine. */
export function classifyError(call: Call, body: unknown, allowsChallenge: boolean): void {
  const { error } = call
  const { locked, error: text, valid, code, replacedBy } = record(body)
  const detail = typeof text === 'string' ? text : ''
  // The status of the response in `context` goes before the one on the error itself. An error with
  // neither counts as 500, so it is reported and thrown below instead of passing for a success.
  const status = error ? (statusIn(error.context) ?? error.status ?? 500) : 200
  if (status === 401) throw new PostalCodeChallengeError(!!locked, detail)
  // Too many tries count as locked whatever the body says; a 401 leaves that to the body's
  // `locked`. Only here is the waiting time read from the response.
  if (status === 429) throw new PostalCodeChallengeError(true, detail, parseRetryAfter(error?.context))
  if (status === 410)
    throw new PublicLinkExpiredError(
      detail,
      typeof code === 'string' ? code : undefined,
      typeof replacedBy === 'string' ? replacedBy : undefined,
    )
  if (status === 404) throw new PublicLinkNotFoundError(detail)
  if (status === 200) {
    // A 200 with `valid: false` is how the server asks for the postal code. On the first step that
    // is expected; once a code was sent, it means the code was wrong.
    if (!allowsChallenge && valid === false) throw new PostalCodeChallengeError(!!locked, detail)
    return
  }
  if (!error) return
  reportError({
    message: 'validate-public-document-link non-2xx',
    error,
    source: 'postalCodeChallenge.classifyError',
  })
  throw new Error(detail || error.message || `HTTP ${status}`)
}

async function ask(
  client: FunctionsClient,
  body: object,
  source: string,
): Promise<{ call: Call; answer: unknown }> {
  try {
    const call: Call = await client.functions.invoke('validate-public-document-link', {
      body: { kind: 'quote', ...body },
    })
    // For a refusal the body is read from the error, since classifyError needs its `code`,
    // `locked` and `replacedBy`. Otherwise `data` is the answer.
    const refusal = call.error && (await readFunctionRefusal(call.error))
    return { call, answer: refusal ? refusal.body : call.data }
  } catch (error) {
    // Only a call that throws is reported here. One that returns an error goes on to
    // classifyError, which reports just the statuses it has no class for.
    reportError({
      message: 'validate-public-document-link invocation threw',
      error,
      source: `postalCodeChallenge.${source}`,
    })
    throw error
  }
}

const checkText = (value: unknown, name: string, caller: string) => {
  if (typeof value !== 'string' || !value) throw new Error(`${caller}: ${name} is required`)
}

/**
 * Gives "M" for " mira", and null for a blank name or one that isn't text.
 */
const firstLetter = (name: unknown) =>
  (typeof name === 'string' && name.trim().charAt(0).toUpperCase()) || null

/** Asks whose quote it is. Nothing of its contents comes before the postal code. */
export async function fetchQuotePublicView(client: FunctionsClient, token: string) {
  checkText(token, 'token', 'fetchQuotePublicView')
  const { call, answer } = await ask(client, { token }, 'fetchQuotePublicView')
  classifyError(call, answer, true)
  const { requiresPostalCode, customerInitials, operatorCompanyName, quote } = record(answer)
  return {
    requiresPostalCode: true as const,
    customerInitials: requiresPostalCode
      ? ((customerInitials as string | undefined) ?? null)
      : firstLetter(record(record(quote).customerSnapshot).name),
    operatorCompanyName: typeof operatorCompanyName === 'string' ? operatorCompanyName : '',
  }
}

export interface OpenedQuote {
  valid: true
  quote: PublicQuote
  /** Proves for two hours that the reader knew the postal code. */
  linkId: string
  lastDay: string
  /** The address of the file; null where there is none. */
  pdfUrl: string | null
  answer: {
    answer: 'accepted' | 'declined'
    alternatives: Record<string, string>
    options: string[]
    answeredAt: string
    /** The seller has taken back since what was accepted. */
    isCancelled?: boolean
  } | null
}

/** Opens the quote with the postal code of its customer. */
export async function submitPostalCodeChallenge(
  client: FunctionsClient,
  token: string,
  postalCode: string,
): Promise<OpenedQuote> {
  checkText(token, 'token', 'submitPostalCodeChallenge')
  checkText(postalCode, 'postalCode', 'submitPostalCodeChallenge')
  const { call, answer } = await ask(client, { token, postalCode }, 'submitPostalCodeChallenge')
  classifyError(call, answer, false)
  const { valid, quote } = record(answer)
  // The cast below checks nothing at run time, so this is the last test before the page relies on
  // the shape. Fields other than these two are taken as they come.
  if (valid !== true || !quote)
    throw new Error('validate-public-document-link returned malformed success body')
  return answer as OpenedQuote
}
