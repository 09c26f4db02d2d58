/*
 * Makes sub-rentals and the history of owned gear searchable. For both kinds entriesOf pairs a
 * record with its gear names or drops it, a matcher weighs the fields of that pair, and toResult
 * turns a hit into a name, a link and a date. The gear names are looked up beforehand, because a
 * record may hold no more than an id.
 */
import { ArrowLeftRight, CalendarClock } from 'lucide-react'
import { getRecord, getRecords } from '@/core/records'
import { fieldMatcher, type SearchSurroundings, searchKind } from '@/core/search'
import { isOwnedGearDeleted, libraryIdOf, ownedGearTitle } from '@/data/owned-gear'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { type OwnedGearTimelineEvent, timelineEvents } from '@/data/records/timelineEvents'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'

/**
 * A null, undefined or empty id gives undefined without a lookup.
 */
const findGear = (id: string | null | undefined): OwnedGearItem | undefined =>
  id ? getRecord(ownedGear, id) : undefined

/** The name of an item, or that of its device where it has none. */
const gearName = (id: string | null | undefined, { deviceById }: SearchSurroundings) => {
  const item = findGear(id)
  // The empty string for unknown gear is what gearOf filters out, so that no stray comma is left.
  return item ? ownedGearTitle(item, deviceById(libraryIdOf(item))) : ''
}

/**
 * An item's own name comes first; only without one is the gear looked up, by the first filled of
 * the three id fields. Items named "Crane" and "Dolly" give "Crane, Dolly", and a rental without
 * items gives an empty string.
 */
const gearOf = ({ items = [] }: RentalTransaction, surroundings: SearchSurroundings) =>
  items
    .map(
      (item) => item.name || gearName(item.gear_id || item.ownedGearId || item.owned_gear_id, surroundings),
    )
    .filter(Boolean)
    .join(', ')

interface FoundRental {
  rental: RentalTransaction
  gear: string
}

interface FoundEvent {
  event: OwnedGearTimelineEvent
  gear: string
}

const matchSubrental = fieldMatcher(({ rental, gear }: FoundRental) => [
  { key: 'renter_name', value: rental.renter_name, weight: FIELD_WEIGHTS['subrental.renterName'] },
  { key: 'reference', value: rental.renter_reference, weight: FIELD_WEIGHTS['subrental.reference'] },
  { key: 'notes', value: rental.notes, weight: FIELD_WEIGHTS['subrental.notes'] },
  { key: 'gear', value: gear, weight: FIELD_WEIGHTS['subrental.gearName'] },
])

/**
 * The gear name has the same weight here as in matchSubrental.
 */
const matchTimeline = fieldMatcher(({ event, gear }: FoundEvent) => [
  { key: 'gear', value: gear, weight: FIELD_WEIGHTS['subrental.gearName'] },
  { key: 'eventType', value: event.event_type, weight: FIELD_WEIGHTS['timeline.eventType'] },
  { key: 'notes', value: event.notes, weight: FIELD_WEIGHTS['timeline.notes'] },
])

export const searchKinds = [
  searchKind<RentalTransaction, FoundRental>({
    id: 'subrental',
    // Titles are functions of t, as this list is built once on import, before any language is
    // handed in.
    title: (t) => t('navigation.pages.subrentals', 'Sub-Rentals'),
    icon: ArrowLeftRight,
    order: 57,
    page: '/subrentals',
    records: rentalTransactions,
    // The entries also contain names taken from owned gear and devices, so both are listed here
    // beside the rentals themselves.
    readsAlso: ({ devices }) => [getRecords(ownedGear), devices],
    entriesOf: (rental, surroundings) =>
      rental.deleted ? [] : [{ rental, gear: gearOf(rental, surroundings) }],
    match: matchSubrental,
    // A rental without a renter goes by its own name, then by its gear. Without an end date the
    // span begins and ends on the start day; without a start date there is no place text.
    toResult: ({ rental, gear }) => ({
      id: rental.id,
      name: rental.renter_name || rental.name || gear,
      to: `/subrentals?focus=rental:${encodeURIComponent(rental.id)}`,
      place: rental.start_date && formatDateSpan(rental.start_date, rental.end_date || rental.start_date),
      date: rental.start_date,
    }),
  }),
  searchKind<OwnedGearTimelineEvent, FoundEvent>({
    id: 'timeline',
    title: (t) => t('search.kind.timeline', 'History of own gear'),
    icon: CalendarClock,
    order: 100,
    page: '/subrentals',
    records: timelineEvents,
    readsAlso: ({ devices }) => [getRecords(ownedGear), devices],
    // The history of deleted gear is no longer found.
    entriesOf: (event, surroundings) => {
      // An event whose gear can't be found is dropped too, not only one whose gear is deleted.
      const item = findGear(event.owned_gear_id)
      return item && !isOwnedGearDeleted(item)
        ? [{ event, gear: gearName(event.owned_gear_id, surroundings) }]
        : []
    },
    match: matchTimeline,
    // The link leads to the gear, not to the event. The empty fallback only satisfies the type, as
    // entriesOf lets no event through without an owned_gear_id.
    toResult: ({ event: { id, owned_gear_id, event_type, start_date }, gear }) => ({
      id,
      name: gear || event_type,
      to: `/owned-gear?focus=gear:${encodeURIComponent(owned_gear_id ?? '')}`,
      place: formatDate(start_date),
      date: start_date,
    }),
  }),
]
