import { toDay } from '@common/wallTime'
import { Link } from 'react-router'
import { getRecord } from '@/core/records'
import { entryOfSubRental, type GearEntry, typeLabel } from '@/data/calendar'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { timelineEvents } from '@/data/records/timelineEvents'
import { totalOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useHasPage } from '@/shared/contexts/registries'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatDateSpan } from '@/shared/utils/dates'
import { formatAmount } from '@/shared/utils/readAmount'
import { EntryPanel } from './EntryPanel'
import './GearPanel.css'

/** What happens to own gear. It is planned where the gear is kept, so here it is only told. */
export function GearPanel({ entry, onClose }: { entry: GearEntry; onClose: () => void }) {
  const { t, locale } = useTranslation()
  const hasRentals = useHasPage('/subrentals')
  const { recordId, projectId, type, first, last } = entry
  const rental = type === 'subrental' ? getRecord(rentalTransactions, recordId) : undefined
  // The entry may be a single item, and what follows is true of all.
  const name = (rental && entryOfSubRental(rental)?.name) || entry.name
  const event = rental ? undefined : getRecord(timelineEvents, recordId)
  const money = (amount: number | null | undefined, currency?: string) =>
    amount ? `${formatAmount(amount, locale)} ${getCurrencySign(locale, currency)}` : ''
  const facts: [string, string | undefined][] = [
    [t('calendar.event.project', 'Project'), getRecord(projects, projectId)?.name],
    [t('calendar.gearEvent.renter', 'Rented by'), rental?.renter_name],
    [t('calendar.gearEvent.cost', 'Cost'), money(event?.cost)],
    [
      t('calendar.gearEvent.revenue', 'Revenue'),
      rental ? money(totalOf(rental), rental.currency || 'EUR') : money(event?.revenue),
    ],
    [t('calendar.event.notes', 'Notes'), event?.notes],
  ]
  const items = rental?.items?.filter((item) => item.name) ?? []
  return (
    <EntryPanel entryId={entry.id} title={name} onClose={onClose}>
      <div className="gear-event">
        <h2>{name}</h2>
        <p className="secondary">
          {typeLabel(type)} · {formatDateSpan(toDay(first), toDay(last))}
        </p>
        <dl>
          {facts.map(
            ([label, value]) =>
              value && (
                <div key={label}>
                  <dt>{label}</dt>
                  <dd>{value}</dd>
                </div>
              ),
          )}
        </dl>
        {items.length > 0 && (
          <ul>
            {items.map((item) => (
              <li key={item.id}>
                <b>{item.quantity ?? 1}×</b> {item.name}
              </li>
            ))}
          </ul>
        )}
        {rental && hasRentals && (
          <Link className="ui-button" to={`/subrentals?focus=rental:${encodeURIComponent(rental.id)}`}>
            {t('calendar.gearEvent.open', 'Open sub-rental')}
          </Link>
        )}
      </div>
    </EntryPanel>
  )
}
