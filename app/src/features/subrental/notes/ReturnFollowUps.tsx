import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { buildReturnFollowUps, type ReturnFollowUp, summarizeAllReturnConditions } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { conditionName } from '@/shared/components/ConditionChoice'
import './ReturnFollowUps.css'

/** Tells of broken and missing gear that should not have gone out. */
export const ReturnFollowUps = ({ rental }: { rental: RentalTransaction }) =>
  summarizeAllReturnConditions(rental).hasIssues ? <FollowUps rental={rental} /> : null

function FollowUps({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  const gear = useRecords(ownedGear)
  const allProjects = useRecords(projects)
  const rentals = useRecords(rentalTransactions)
  const found = useMemo(
    () =>
      buildReturnFollowUps({ tx: rental, ownedGear: gear, projects: allProjects, allTransactions: rentals }),
    [rental, gear, allProjects, rentals],
  )
  const reasonName = (reason: ReturnFollowUp['reasons'][number]) =>
    ({
      conflict: t('handover.followUp.conflict', 'booked on another job'),
      outOfService: t('handover.followUp.outOfService', 'marked out-of-service in inventory'),
      notOwned: t('handover.followUp.notOwned', 'not in your owned inventory'),
    })[reason]
  if (!found.length) return null
  return (
    <section>
      <h3 className="text-warning">{t('handover.followUp.wasUnavailable', 'Was Unavailable')}</h3>
      <ul className="follow-ups">
        {found.map(({ itemId, itemName, condition, reasons }) => (
          <li key={`${itemId}:${condition}`}>
            {itemName}
            <p className="secondary">
              {[conditionName(t, condition), ...reasons.map(reasonName)].join(', ')}
            </p>
          </li>
        ))}
      </ul>
    </section>
  )
}
