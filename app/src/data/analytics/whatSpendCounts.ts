import type { LookUpText } from '@/data/projects'

/** What the money that a project has spent is made of. Whoever doesn't own the project lacks its owner's books. */
export const whatSpendCounts = (t: LookUpText, isOfOthers: boolean): string =>
  isOfOthers
    ? t(
        'billing.dashboard.countsHere',
        'This counts what was entered in the budget, or what you have booked yourself if that is more. What the owner of the project has booked is in their books alone.',
      )
    : t(
        'billing.dashboard.counts',
        'Counts what was booked and worked, drafts too, or the entry in the budget if that is more.',
      )
