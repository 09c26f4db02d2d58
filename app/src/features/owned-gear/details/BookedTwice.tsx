import { dayNumber } from '@common/wallTime'
import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { findGearBookedTwice } from '@/data/calendar'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { useRentalsAhead } from '@/shared/hooks/device/useRentalsAhead'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useToday } from '@/shared/hooks/ui/useToday'
import { placeNames } from '../list/gearFacts'

/** From today on, the days on which more units of an item are wanted than there are, and by whom. */
export function BookedTwice({ item }: { item: ListedGear }) {
  const { t, locale } = useTranslation()
  const { shortRuns } = useDayFormats()
  const today = dayNumber(useToday())
  const allProjects = useRecords(projects)
  const rentals = useRentalsAhead()
  const bookings = useMemo(
    () => findGearBookedTwice(allProjects, [item], rentals, today),
    [allProjects, item, rentals, today],
  )
  if (!bookings.length) return null
  const names = placeNames(t, allProjects, rentals)
  const list = new Intl.ListFormat(locale, { type: 'conjunction' })
  return (
    <section>
      <h3>{t('calendar.twice.title', 'Booked twice')}</h3>
      <ul className="ui-facts">
        {bookings.map(({ key, days, projectIds }) => (
          <li key={key}>
            <span className="needs-care twice-days">{shortRuns(days)}</span>
            <span className="secondary">
              {list.format(projectIds.map((id) => names.get(id)?.name ?? ''))}
            </span>
          </li>
        ))}
      </ul>
    </section>
  )
}
