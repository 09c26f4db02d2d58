/*
 * Draws where the units of an owned item are today. An item out of service gets a single label for
 * its state; otherwise one chip follows another for places, for units that are part of another
 * item, and for what is left at home. Both the chips and the remainder are worked out from the
 * same `placesOf` list, so they agree with each other. `PlaceLink` puts the same chip into a link
 * to the project or the sub-rental.
 */
import { ArrowLeftRight, TriangleAlert, Wrench } from 'lucide-react'
import { Link } from 'react-router'
import { conditionOf, countUnits, isOutOfService, isOwnedGearDeleted, statusOf } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { Provider } from '@/shared/components'
import { conditionLabel, stateLabel } from '@/shared/components/gearStateWords'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { type NamedPlace, placesOf, unitsAtHome, useGearFacts } from './gearFacts'

/** One place, with the count before it where an item has several units. */
export function Place({ place, showsCount }: { place: NamedPlace; showsCount: boolean }) {
  const { t } = useTranslation()
  // False for an item with a single unit, which React draws as nothing.
  const count = showsCount && <b>{place.units}</b>
  // `Provider` takes the number as a prop, so `count` is used only for rentals below.
  if (place.kind === 'project')
    return <Provider name={place.name} color={place.color} count={showsCount ? place.units : undefined} />
  return (
    <span className={place.isLate ? 'place is-late' : 'place'}>
      {place.isLate ? (
        <TriangleAlert aria-label={t('ownedGear.late', 'Late')} />
      ) : (
        <ArrowLeftRight aria-label={t('ownedGear.rentedOut', 'Rented out')} />
      )}
      {count}
      <span className="clip">{place.name}</span>
    </span>
  )
}

/** A place that leads to its project or its sub-rental. */
export const PlaceLink = ({ place, showsCount }: { place: NamedPlace; showsCount: boolean }) => (
  <Link
    to={(place.kind === 'project' ? '/project/' : '/subrentals?focus=rental:') + encodeURIComponent(place.id)}
  >
    <Place place={place} showsCount={showsCount} />
  </Link>
)

/** Where the units of an item are today. */
export function Whereabouts({ item }: { item: ListedGear }) {
  const { t } = useTranslation()
  const places = placesOf(item, useGearFacts())
  const status = statusOf(item)
  // With 5 units, 1 of them part of another item and 3 at places, 1 is at home.
  const atHome = unitsAtHome(item, places)
  const showsCount = countUnits(item) > 1
  // Comes before the places, so that an item out of service shows its state even where a project
  // still plans with it.
  if (isOutOfService(item)) {
    return (
      <span className={status === 'lost' ? 'place is-late' : 'place'}>
        {status === 'lost' ? <TriangleAlert /> : <Wrench />}
        <span className="clip">{stateLabel(t, item)}</span>
      </span>
    )
  }
  // "Free" has a number only where other units are elsewhere: 4 units that are all at home read
  // just "Free". A deleted item keeps its places but is never called free.
  return (
    <span className="places">
      {/* Phones have no column for the condition. */}
      {conditionOf(item) === 'damaged' && (
        <span className="phone needs-care">{conditionLabel(t, 'damaged')}</span>
      )}
      {places.map((place) => (
        <Place key={place.id} place={place} showsCount={showsCount} />
      ))}
      {item.__partUnits > 0 && (
        <span className="place">
          {showsCount && <b>{item.__partUnits}</b>}
          <span className="clip">{t('ownedGear.partOf', 'in {name}', { name: item.__partOf })}</span>
        </span>
      )}
      {atHome > 0 && !isOwnedGearDeleted(item) && (
        <span className="place">
          {showsCount && (places.length > 0 || item.__partUnits > 0) && <b>{atHome}</b>}
          {t('ownedGear.free', 'Free')}
        </span>
      )}
    </span>
  )
}
