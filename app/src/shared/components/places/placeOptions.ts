import { groupMasterLocations } from '@/data/location'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import type { Translate } from '@/i18n'
import type { Option } from '../Select'

/** The places of a project for a choice: each with its sets below it, which name it; the main one has a star. */
export function placeOptions(locations: readonly ShootLocation[], t: Translate): Option[] {
  const option = ({ id, name, isPrimary }: ShootLocation, master?: ShootLocation): Option => ({
    value: id,
    label: `${name || t('places.unnamed', 'Unnamed place')}${isPrimary ? ' *' : ''}`,
    detail: master?.name,
  })
  const { groups, standalones } = groupMasterLocations(locations)
  return [
    ...groups.flatMap(({ master, sets }) => [option(master), ...sets.map((set) => option(set, master))]),
    ...standalones.map((place) => option(place)),
  ]
}
