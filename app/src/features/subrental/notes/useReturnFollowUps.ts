/*
 * Brings the rental together with owned gear, projects and all rentals, has buildReturnFollowUps
 * search them, and adds a line of text to each find. The search is memoized on these four inputs,
 * while the wording is done at each render and so follows a change of language.
 */
import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { buildReturnFollowUps, type ReturnFollowUp } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { conditionName } from '@/shared/components/ConditionChoice'

/** Broken and missing gear that should not have gone out, with the reasons in words. */
export function useReturnFollowUps(rental: RentalTransaction): (ReturnFollowUp & { text: string })[] {
  const { t } = useTranslation()
  const gear = useRecords(ownedGear)
  const allProjects = useRecords(projects)
  const rentals = useRecords(rentalTransactions)
  const found = useMemo(
    () =>
      buildReturnFollowUps({ tx: rental, ownedGear: gear, projects: allProjects, allTransactions: rentals }),
    [rental, gear, allProjects, rentals],
  )
  // The type asks for a text for each reason, so a new reason doesn't compile until it is worded
  // here.
  const reasons: Readonly<Record<ReturnFollowUp['reasons'][number], string>> = {
    conflict: t('handover.followUp.conflict', 'booked on another job'),
    outOfService: t('handover.followUp.outOfService', 'marked out-of-service in inventory'),
    notOwned: t('handover.followUp.notOwned', 'not in your owned inventory'),
  }
  // The condition comes first, then the reasons in their given order, as in "…, booked on another
  // job, not in your owned inventory".
  return found.map((one) => ({
    ...one,
    text: [conditionName(t, one.condition), ...one.reasons.map((reason) => reasons[reason])].join(', '),
  }))
}
