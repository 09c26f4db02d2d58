import type { ProfileFinancials } from '@/data/companies'

export type StageFees = ProfileFinancials['dunningStageFees']

export const feeOf = (fees: StageFees, index: number) => fees.find(({ stageIndex }) => stageIndex === index)

/** The usual fee of a letter. It is set in euros: an invoice in another currency has none until somebody names one. */
export const usualFeeOf = (fees: StageFees, index: number, currency: string | undefined): number =>
  (currency || 'EUR') === 'EUR' ? (feeOf(fees, index)?.defaultMahngebuehr ?? 0) : 0

/**
 * What comes after the last letter; -1 says that there was none. An optional stage is passed over once the one behind
 * it is due as well. The index is null when the ladder has ended.
 */
export function pickNextStage(
  currentIndex: number,
  daysOverdue: number,
  fees: StageFees,
  optional: readonly boolean[],
  highestIndex: number,
): { index: number | null; thresholdMet: boolean } {
  for (let index = currentIndex + 1; index <= highestIndex; index++) {
    const threshold = feeOf(fees, index)?.daysAfterDue
    if (threshold === undefined) return { index, thresholdMet: true }
    if (daysOverdue < threshold) return { index, thresholdMet: false }
    const following = index < highestIndex ? feeOf(fees, index + 1) : undefined
    if (!optional[index] || !following || daysOverdue < following.daysAfterDue)
      return { index, thresholdMet: true }
  }
  return { index: null, thresholdMet: false }
}
