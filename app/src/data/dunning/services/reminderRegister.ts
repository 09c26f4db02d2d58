import type { SupabaseClient } from '@supabase/supabase-js'
import { computeHash } from '@/data/sync/rows/computeHash'
import type { WrittenLetter } from '../letterContents'

/** Of what a letter demands and says; whatever is added to it later changes nothing. */
const sealOf = ({ id, stage, sentAt, totalDemanded, sourcePayload }: WrittenLetter): Promise<string> =>
  computeHash({ id, stage, sentAt, totalDemanded, sourcePayload })

/**
 * Asks whether this letter may leave. False says that another device was first, with other contents: its letter arrives
 * by sync. Asked again, the same letter gets the same answer.
 */
export async function mayLeave(
  client: Pick<SupabaseClient, 'rpc'>,
  invoiceId: string,
  letter: WrittenLetter,
): Promise<boolean> {
  const seal = await sealOf(letter)
  const { data, error } = await client.rpc('issue_mahnung', {
    p_letter_id: letter.id,
    p_invoice_id: invoiceId,
    p_stage: letter.stage,
    p_seal: seal,
  })
  if (error) throw error
  return (data as { seal: string }).seal === seal
}
