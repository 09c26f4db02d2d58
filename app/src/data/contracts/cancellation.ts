import type { ContractFormData, NoticeFeeTier } from '@/data/records/contracts'

/** The first day that a step leaves to the next one; what ends before it begins takes none. */
const dayAfter = ({ minDays, maxDays }: NoticeFeeTier) => Math.max(minDays, (maxDays ?? minDays) + 1)

/** Each step begins where the one before it ends, so that no notice is left out or counted twice. */
export function chainNoticeSteps(steps: readonly NoticeFeeTier[]): NoticeFeeTier[] {
  let minDays = 0
  return steps.map((step) => {
    const chained = { ...step, minDays }
    minDays = dayAfter(chained)
    return chained
  })
}

/** The next step that somebody may want: some days longer, for half of the fee. */
export function nextNoticeStep(steps: readonly NoticeFeeTier[]): NoticeFeeTier {
  const last = steps.at(-1)
  if (!last) return { minDays: 0, maxDays: 3, feePercent: 100 }
  const minDays = dayAfter(last)
  return { minDays, maxDays: minDays + 3, feePercent: Math.round(last.feePercent / 2) }
}

export const isNoticeStep = ({ minDays, maxDays }: NoticeFeeTier): boolean => (maxDays ?? minDays) >= minDays

/** The steps that a contract states; one that ends before it begins says nothing. */
export const noticeStepsOf = ({ optionalClauses }: Pick<ContractFormData, 'optionalClauses'>) =>
  (optionalClauses?.cancellationTiers ?? []).filter(isNoticeStep)
