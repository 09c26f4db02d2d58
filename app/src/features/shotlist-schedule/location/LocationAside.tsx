/*
 * Shows a short card with the address, hospital and contact of a place, filled up from its master
 * location. The values come from the merged place, and the place's own record is kept beside it
 * for comparison, so that a note can name the master where a value is not the set's own. The card
 * vanishes when the merged place has none of these.
 */
import { Hospital, MapPin, Phone } from 'lucide-react'
import { mapsLink, resolveShootLocation, whereIs, withMaster } from '@/data/location'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { OfficeDrive } from '@/shared/components/places'
import { callLink } from '@/shared/utils/phoneLinks'

interface LocationAsideProps {
  projectId: string
  location: ShootLocation
  locations: readonly ShootLocation[]
}

/** What somebody on the way there needs first. */
export function LocationAside({ projectId, location, locations }: LocationAsideProps) {
  const { t } = useTranslation()
  // Read values from place, but compare them with location: a difference between the two is what
  // brings up the inherited note.
  const place = withMaster(location, locations)
  const href = mapsLink(resolveShootLocation(location.id, locations))
  const master = locations.find(({ id }) => id === location.parentId)
  const where = whereIs(place)
  // Stays undefined without a master, so the places that use it below render nothing for a
  // location of its own.
  const inherited = master && (
    <small className="muted">
      {t('locations.inheritedFrom', 'Inherited from {name}', { name: master.name })}
    </small>
  )
  // Tests the merged place, so a set with empty fields still gets a card when its master has a
  // phone number. The drive from the office alone does not keep the card open.
  if (!where && !place.hospital && !place.contactName && !place.contactPhone) return null
  return (
    <aside className="location-aside ui-card">
      {where && (
        <p>
          <MapPin />
          <span>
            {href ? (
              <a href={href} target="_blank" rel="noopener noreferrer">
                {where}
              </a>
            ) : (
              where
            )}
            {where !== whereIs(location) && inherited}
          </span>
        </p>
      )}
      <OfficeDrive projectId={projectId} location={location} />
      {place.hospital && (
        <p>
          <Hospital />
          <span>
            {place.hospital}
            {/* A set with an address of its own may have another one nearby. */}
            {where === whereIs(location) && place.hospital !== location.hospital && inherited}
          </span>
        </p>
      )}
      {(place.contactName || place.contactPhone) && (
        <p>
          <Phone />
          <span>
            {place.contactName}
            {place.contactPhone && <a href={callLink(place.contactPhone)}>{place.contactPhone}</a>}
          </span>
        </p>
      )}
    </aside>
  )
}
