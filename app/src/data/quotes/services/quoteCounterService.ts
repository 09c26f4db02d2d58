import type { SupabaseClient } from '@supabase/supabase-js'
import { needBackendClient } from '@/data/backendClient'
import { reportError } from '@/shared/services/logger'
import { isRecord } from '@/shared/utils/plain'
import { quoteStornoError } from '../quoteStornoError'

type Client = Pick<SupabaseClient, 'rpc' | 'from'>

/** No answer came, or none was asked for: the number may have been given all the same. */
export class QuoteCounterOfflineError extends Error {
  readonly code = 'OFFLINE'
}

export class QuoteCounterAuthError extends Error {}

interface IssuedNumber {
  quoteNumber: string
  counter: number
  year: number
}

interface NumberWishes {
  documentId: string
  /** The seal of what the quote offers: the same quote gets no second number with other contents. */
  seal: string
  prefix?: string
  /** The company's id; none for the default company. */
  companyId?: string | null
  /** The year in which somebody pressed Send. */
  year?: number | null
  client?: Client
}

/** The row, or the first of a list. */
const rowOf = (data: unknown): Record<string, unknown> => {
  const row: unknown = Array.isArray(data) ? data[0] : data
  return isRecord(row) ? row : {}
}

async function ask(
  client: Client | undefined,
  procedure: string,
  input: object,
): Promise<Record<string, unknown>> {
  if (!navigator.onLine) throw new QuoteCounterOfflineError('The register cannot be reached')
  const { data, error, status } = await (client ?? (await needBackendClient())).rpc(procedure, input)
  if (!error) return rowOf(data)
  if (!status) throw new QuoteCounterOfflineError(error.message)
  if (/not authenticated/i.test(error.message)) throw new QuoteCounterAuthError(error.message)
  throw error
}

function readNumber(row: Record<string, unknown>, procedure: string): IssuedNumber {
  const counter = Number(row.counter)
  const year = Number(row.year)
  const { number } = row
  if (typeof number !== 'string' || !number || !(counter >= 1) || !Number.isFinite(year))
    throw new Error(`${procedure} returned malformed payload`)
  return { quoteNumber: number, counter, year }
}

/** Numbers of quotes, from the server's register: without gaps, and the same quote always gets the same one. */
export const quoteCounterService = {
  async issueQuoteNumber({
    documentId,
    seal,
    prefix = 'ANG',
    companyId = null,
    year = null,
    client,
  }: NumberWishes): Promise<IssuedNumber> {
    const procedure = 'issue_quote_number'
    try {
      const row = await ask(client, procedure, {
        p_year: year,
        p_document_id: documentId,
        p_seal: seal,
        p_prefix: prefix.trim(),
        p_company_id: companyId,
      })
      return readNumber(row, procedure)
    } catch (error) {
      const isExpected = error instanceof QuoteCounterAuthError || error instanceof QuoteCounterOfflineError
      if (!isExpected) {
        reportError({
          message: `${procedure} RPC failed`,
          error,
          source: 'quoteCounterService.issueQuoteNumber',
        })
      }
      throw error
    }
  },

  /**
   * Gives a quote the number of the one that cancels it. One that was accepted is refused (P0031) while this device
   * doesn't know of the answer.
   */
  async cancelQuote(
    originalId: string,
    documentId: string,
    { seal, year, knowsAnswer }: { seal: string; year: number; knowsAnswer: boolean },
  ): Promise<IssuedNumber> {
    const input = {
      p_original_id: originalId,
      p_document_id: documentId,
      p_seal: seal,
      p_year: year,
      ...(!knowsAnswer && { p_knows_answer: false }),
    }
    try {
      return readNumber(await ask(undefined, 'cancel_quote', input), 'cancel_quote')
    } catch (error) {
      const { code, message } = error as { code?: string; message?: string }
      throw quoteStornoError(code, message) ?? error
    }
  },

  /** The quotes that were cancelled, also by a device that died before it could write it down. */
  async listCancelled(): Promise<string[]> {
    const numbers = (await needBackendClient()).from('document_numbers')
    const found = await numbers
      .select('corrects')
      .eq('kind', 'quote')
      .not('corrects', 'is', null)
      .throwOnError()
    return (found.data as { corrects: string }[]).map(({ corrects }) => corrects)
  },
}
