import { ArrowLeftRight, CalendarClock } from 'lucide-react'
import { getRecord, getRecords } from '@/core/records'
import { fieldMatcher, searchKind } from '@/core/search'
import { isOwnedGearDeleted, nameOfOwnedGear } from '@/data/owned-gear'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { type OwnedGearTimelineEvent, timelineEvents } from '@/data/records/timelineEvents'
import { formatDateSpan } from '@/shared/utils/dates'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'

const findGear = (id: string | null | undefined): OwnedGearItem | undefined =>
  id ? getRecord(ownedGear, id) : undefined

const gearName = (id: string | null | undefined) => {
  const item = findGear(id)
  return item ? nameOfOwnedGear(item) : ''
}

const gearOf = ({ items = [] }: RentalTransaction) =>
  items
    .map((item) => item.name || gearName(item.gear_id || item.ownedGearId || item.owned_gear_id))
    .filter(Boolean)
    .join(', ')

const matchSubrental = fieldMatcher((rental: RentalTransaction) => [
  { key: 'renter_name', value: rental.renter_name, weight: FIELD_WEIGHTS['subrental.renterName'] },
  { key: 'reference', value: rental.renter_reference, weight: FIELD_WEIGHTS['subrental.reference'] },
  { key: 'notes', value: rental.notes, weight: FIELD_WEIGHTS['subrental.notes'] },
  { key: 'gear', value: gearOf(rental), weight: FIELD_WEIGHTS['subrental.gearName'] },
])

const matchTimeline = fieldMatcher((event: OwnedGearTimelineEvent) => [
  { key: 'gear', value: gearName(event.owned_gear_id), weight: FIELD_WEIGHTS['subrental.gearName'] },
  { key: 'eventType', value: event.event_type, weight: FIELD_WEIGHTS['timeline.eventType'] },
  { key: 'notes', value: event.notes, weight: FIELD_WEIGHTS['timeline.notes'] },
])

export const searchKinds = [
  searchKind<RentalTransaction>({
    id: 'subrental',
    title: (t) => t('navigation.pages.subrentals', 'Sub-Rentals'),
    icon: ArrowLeftRight,
    order: 57,
    page: '/subrentals',
    records: rentalTransactions,
    readsAlso: () => [getRecords(ownedGear)],
    entriesOf: (rental) => (rental.deleted ? [] : [rental]),
    match: matchSubrental,
    toResult: (rental) => ({
      id: rental.id,
      name: rental.renter_name || rental.name || gearOf(rental),
      to: `/subrentals?focus=rental:${encodeURIComponent(rental.id)}`,
      place: rental.start_date && formatDateSpan(rental.start_date, rental.end_date || rental.start_date),
      date: rental.start_date,
    }),
  }),
  searchKind<OwnedGearTimelineEvent>({
    id: 'timeline',
    title: (t) => t('search.kind.timeline', 'History of own gear'),
    icon: CalendarClock,
    order: 100,
    page: '/subrentals',
    records: timelineEvents,
    readsAlso: () => [getRecords(ownedGear)],
    // With the gear itself its history is no longer found.
    entriesOf: (event) => {
      const item = findGear(event.owned_gear_id)
      return item && !isOwnedGearDeleted(item) ? [event] : []
    },
    match: matchTimeline,
    toResult: ({ id, owned_gear_id, event_type, start_date }) => ({
      id,
      name: gearName(owned_gear_id) || event_type,
      to: `/owned-gear?focus=gear:${encodeURIComponent(owned_gear_id ?? '')}`,
      place: start_date?.slice(0, 10),
      date: start_date,
    }),
  }),
]
