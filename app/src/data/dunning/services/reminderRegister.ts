import type { SupabaseClient } from '@supabase/supabase-js'
import { computeHash } from '@/data/sync/rows/computeHash'
import type { WrittenLetter } from '../letterContents'

/** The seal of what a letter demands and says; whatever is added to it later changes nothing. */
export const sealOf = ({ id, stage, sentAt, totalDemanded, sourcePayload }: WrittenLetter): Promise<string> =>
  computeHash({ id, stage, sentAt, totalDemanded, sourcePayload })

interface Leaving {
  invoiceId: string
  letterId: string
  stage: number
  seal: string
}

/**
 * Asks whether a letter may leave. False says that another device was first, with other contents: its letter arrives by
 * sync. Asked again, the same letter gets the same answer.
 */
export async function mayLeave(
  client: Pick<SupabaseClient, 'rpc'>,
  { invoiceId, letterId, stage, seal }: Leaving,
): Promise<boolean> {
  const { data, error, status } = await client.rpc('issue_mahnung', {
    p_letter_id: letterId,
    p_invoice_id: invoiceId,
    p_stage: stage,
    p_seal: seal,
  })
  if (error) throw Object.assign(new Error(error.message), { code: status ? error.code : 'OFFLINE' })
  return (data as { seal: string }).seal === seal
}
