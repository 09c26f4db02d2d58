import { createContext, useContext, useMemo } from 'react'
import { useRecords } from '@/core/records'
import { buildGearProjectIndex, countMonthlyGearUse, type GearProjectIndex } from '@/data/analytics'
import { findGearPlaces, type GearPlace } from '@/data/calendar'
import { countUnits, isOutOfService } from '@/data/owned-gear'
import { projectColorValue } from '@/data/projects'
import { gearSets } from '@/data/records/gearSets'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { gearIdOf, nextStepOf, withoutReturned } from '@/data/rental'
import { type Translate, useTranslation } from '@/i18n'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { useToday } from '@/shared/hooks/ui/useToday'
import type { Project } from '@/types'

export interface NamedPlace extends GearPlace {
  name: string
  /** The colour of the project, as "R G B". */
  color: string
  /** The sub-rental by which it was handed over, and can be taken back. */
  rentalId?: string | undefined
}

/** What projects, sub-rentals and sets say of own gear, by the ids of the items. */
export interface GearFacts {
  places: ReadonlyMap<string, readonly NamedPlace[]>
  /** In how many projects an item was in each of the last six months. */
  uses: ReadonlyMap<string, readonly number[]>
  projects: GearProjectIndex
  /** The names of the sets that hold it. */
  sets: ReadonlyMap<string, readonly string[]>
}

/** How many units of an item could be taken along now. */
export const unitsAtHome = (item: ListedGear, places: readonly GearPlace[] = []): number =>
  isOutOfService(item)
    ? 0
    : Math.max(0, countUnits(item) - item.__partUnits - places.reduce((sum, place) => sum + place.units, 0))

/** Where units of an item are. A project may go on planning with more than there are, as after a theft. */
export const placesOf = (item: ListedGear, { places }: Pick<GearFacts, 'places'>): readonly NamedPlace[] =>
  (places.get(item.id) ?? []).map((place) => ({ ...place, units: Math.min(place.units, countUnits(item)) }))

const nothing: GearFacts = { places: new Map(), uses: new Map(), projects: new Map(), sets: new Map() }

export const GearFactsContext = createContext(nothing)

/** What others say of gear, for cells of the list: an edit of an item doesn't change it. */
export const useGearFacts = () => useContext(GearFactsContext)

/** What projects and sub-rentals are called where gear is, by their ids. */
export const placeNames = (
  t: Translate,
  allProjects: readonly Project[],
  rentals: readonly RentalTransaction[],
): ReadonlyMap<string, Pick<NamedPlace, 'name' | 'color'>> =>
  new Map([
    ...allProjects.map(
      ({ id, name, color }) =>
        [
          id,
          { name: name || t('project.untitled', 'Untitled project'), color: projectColorValue(color) },
        ] as const,
    ),
    ...rentals.map(
      ({ id, name, renter_name }) =>
        [id, { name: renter_name || name || t('ownedGear.rentedOut', 'Rented out'), color: '' }] as const,
    ),
  ])

export function useReadGearFacts(): GearFacts {
  const { t } = useTranslation()
  const today = useToday()
  const allProjects = useRecords(projects)
  const rentals = useRecords(rentalTransactions)
  const sets = useRecords(gearSets)
  const places = useMemo(() => {
    const named = placeNames(t, allProjects, rentals)
    const handedOver = rentals
      .filter((rental) => !rental.deleted && nextStepOf(rental) === 'takeBack')
      .map(withoutReturned)
    /** What goes out for an own project is planned there, and handed over by the sub-rental linked to it. */
    const handedOverBy = (gearId: string, place: GearPlace) =>
      handedOver.find(
        ({ id, linked_project_id, items = [] }) =>
          id === place.id ||
          (linked_project_id === place.id && items.some((line) => gearIdOf(line) === gearId)),
      )?.id
    return new Map(
      [...findGearPlaces(allProjects, rentals.map(withoutReturned), today)].map(([id, found]) => [
        id,
        found.map((place) => ({
          ...place,
          ...(named.get(place.id) ?? { name: '', color: '' }),
          rentalId: handedOverBy(id, place),
        })),
      ]),
    )
  }, [allProjects, rentals, today, t])
  const ofProjects = useMemo(
    () => ({ uses: countMonthlyGearUse(allProjects, today), projects: buildGearProjectIndex(allProjects) }),
    [allProjects, today],
  )
  const ofSets = useMemo(() => {
    const names = new Map<string, string[]>()
    for (const { name = '', items = [], deleted_at } of sets) {
      if (!deleted_at) {
        for (const { owned_gear_id: id } of items) names.set(id, [...(names.get(id) ?? []), name])
      }
    }
    return names
  }, [sets])
  return useMemo(() => ({ places, ...ofProjects, sets: ofSets }), [places, ofProjects, ofSets])
}
