/*
 * Lists the places as buttons, each master followed directly by its sets. Grouping decides which
 * rows belong together, while the order of the top rows comes from the list passed in. A row shows
 * the first photo, the name, the scenes or else the address, and the status. The open place is
 * held by the parent, which gets the pressed id through onOpen.
 */
import { ImageOff, MapPin } from 'lucide-react'
import { useScenes } from '@/core/preproduction'
import { groupMasterLocations } from '@/data/location'
import { isSetAside } from '@/data/preproduction/locations'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { Avatar } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import { useSceneNumber } from '../shell/SceneTag'
import { LocationStatusMark } from './LocationStatusMark'

interface LocationListProps {
  projectId: string
  locations: readonly ShootLocation[]
  openId: string | undefined
  onOpen: (id: string) => void
}

/** Places with their sets below them. */
export function LocationList({ projectId, locations, openId, onOpen }: LocationListProps) {
  const { t } = useTranslation()
  const scenes = useScenes(projectId)
  const numberOf = useSceneNumber()
  // The groups hold masters with their sets, and standalones the places that stand alone. Neither
  // order is used for the top rows, which are filtered from locations instead.
  const { groups, standalones } = groupMasterLocations(locations)
  // Keyed by the master's id, so that a row finds its sets directly. A standalone place has no
  // entry and falls back to an empty list below.
  const masters = new Map(groups.map(({ master, sets }) => [master.id, sets]))
  // Locations stand in the order in which they were added, each with its sets.
  const top = locations.filter((location) => masters.has(location.id) || standalones.includes(location))
  // Gives the numbers in the order of the project's scenes, whatever the order of sceneIds.
  // Without a match it returns an empty string, which lets the row fall through to the address.
  const scenesOf = ({ sceneIds = [] }: ShootLocation) => {
    const numbers = scenes.filter(({ id }) => sceneIds.includes(id)).map(numberOf)
    return numbers.length ? t('locations.scenesOf', 'Scenes {numbers}', { numbers: numbers.join(', ') }) : ''
  }
  const row = (location: ShootLocation, isSet = false) => (
    <li key={location.id}>
      <button
        type="button"
        className={classNames(isSet && 'is-set', isSetAside(location.status) && 'is-aside')}
        aria-current={location.id === openId || undefined}
        onClick={() => onOpen(location.id)}
      >
        {location.photos?.[0] ? (
          <Avatar src={location.photos[0].url} alt="" icon={ImageOff} />
        ) : (
          <span className="ui-picture">
            <MapPin />
          </span>
        )}
        <span className="words">
          <b className="clip">{location.name || t('locations.untitled', 'Untitled location')}</b>
          <small className="clip muted">{scenesOf(location) || location.address}</small>
        </span>
        <LocationStatusMark status={location.status} />
      </button>
    </li>
  )
  return (
    <ul className="location-list ui-card">
      {top.flatMap((location) => [
        row(location),
        ...(masters.get(location.id) ?? []).map((set) => row(set, true)),
      ])}
    </ul>
  )
}
