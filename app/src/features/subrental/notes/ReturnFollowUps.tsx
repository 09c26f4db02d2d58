import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { summarizeAllReturnConditions } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useReturnFollowUps } from './useReturnFollowUps'
import './ReturnFollowUps.css'

/** Tells of broken and missing gear that should not have gone out. */
export const ReturnFollowUps = ({ rental }: { rental: RentalTransaction }) =>
  summarizeAllReturnConditions(rental).hasIssues ? <FollowUps rental={rental} /> : null

function FollowUps({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  const found = useReturnFollowUps(rental)
  if (!found.length) return null
  return (
    <section>
      <h3 className="text-warning">{t('handover.followUp.wasUnavailable', 'Was Unavailable')}</h3>
      <ul className="follow-ups">
        {found.map(({ itemId, itemName, condition, text }) => (
          <li key={`${itemId}:${condition}`}>
            {itemName}
            <p className="secondary">{text}</p>
          </li>
        ))}
      </ul>
    </section>
  )
}
