import type { QuoteAnswer } from '@common/sales/publicQuote'
import { record } from '@/shared/utils/shape'
import type { FunctionsClient } from './functionsClient'

export type Submitted =
  | { ok: true; retrievablePdfUrl: string | null }
  /** `code` says why the server refused; without one the answer may not have arrived. */
  | { ok: false; error: string; code?: string }

/** Answers the function that sends the customer's yes or no. The same answer may be sent again. */
export const createAcceptQuoteSubmitter =
  (client: FunctionsClient, token: string) =>
  async (answer: QuoteAnswer & { linkId: string }): Promise<Submitted> => {
    try {
      const { data, error } = await client.functions.invoke('accept-quote', { body: { ...answer, token } })
      if (error) return { ok: false, error: error.message }
      const { ok, error: refusal, code, retrievablePdfUrl } = record(data)
      if (!data || ok === false) {
        return {
          ok: false,
          error: typeof refusal === 'string' && refusal ? refusal : 'Submission failed',
          ...(typeof code === 'string' && { code }),
        }
      }
      return { ok: true, retrievablePdfUrl: typeof retrievablePdfUrl === 'string' ? retrievablePdfUrl : null }
    } catch (error) {
      return { ok: false, error: error instanceof Error ? error.message : String(error) }
    }
  }
