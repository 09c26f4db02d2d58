import { groupBy } from '@common/groupBy'
import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { countTakenUnits } from '@/data/calendar'
import { GEAR_CATEGORIES, type GearDepartment, gearDepartments } from '@/data/devices'
import {
  countUnits,
  isOutOfService,
  isOwnedGearDeleted,
  type SharedGear,
  type SharedGearSet,
  statusOf,
} from '@/data/owned-gear'
import { type GearSet, gearSets } from '@/data/records/gearSets'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import type { SharedRegister } from '@/data/rental-houses'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { useRentalsAhead } from '@/shared/hooks/device/useRentalsAhead'
import { compareNames } from '@/shared/utils/compareNames'
import { createMultiTermMatcher, searchTexts } from '@/shared/utils/searchUtils'
import { type PickerRow, usePicked } from '../PickerDialog'

/** What somebody chose: units of an item, or a whole set. */
export type PickedGear =
  | { kind: 'item'; name: string; item: OwnedGearItem | SharedGear; quantity: number }
  | { kind: 'set'; name: string; set: GearSet }

export type GearFilter = 'sets' | 'shared' | GearDepartment

interface EntryLook {
  id: string
  name: string
  /** Name of the header below which the entry stands. */
  section: string
  /** Further words by which the entry is found. */
  texts: readonly (string | null | undefined)[]
}
export type GearEntry =
  | (EntryLook & {
      kind: 'item'
      item: OwnedGearItem | SharedGear
      brand: string
      /** Units that are no parts of other items. */
      units: number
      /** Units that others have on the days of use. Of what a connection lends, only its owner knows. */
      taken?: number
    })
  | (EntryLook & { kind: 'set'; set: GearSet })

export interface GearOffer {
  /** When the gear is needed: then the list says what others have on these days. */
  periods?: readonly { start?: string; end?: string }[]
  /** The project or sub-rental that is planned: what it has itself is free. */
  plannedFor?: string
  /** Offers whole sets, too. */
  sets?: boolean
  /** Gear that connections lend, by the names of their owners: see `useSharedGear`. */
  shared?: SharedRegister
}

const order = ['sets', ...GEAR_CATEGORIES.map(({ slug }) => slug), '']
const search = searchTexts(({ name, texts }: GearEntry) => [name, ...texts])
const never: GearOffer['periods'] = []

/** How many units can be chosen; out of service is none. */
export const limitOf = (entry: GearEntry): number => {
  if (entry.kind === 'set') return 1
  if (isOutOfService(entry.item)) return 0
  return entry.units
}

/** What the picker offers, and what was chosen in it. */
export function useGearPicker({ periods = never, plannedFor, sets: hasSets, shared }: GearOffer) {
  const picked = usePicked<GearEntry, GearFilter>()
  const { filter, settledQuery, chosen } = picked
  const register = useListedGear()
  const stored = useRecords(ownedGear)
  const allProjects = useRecords(projects)
  const rentals = useRentalsAhead()
  const storedSets = useRecords(gearSets)
  // A caller may write the periods anew with each drawing.
  const dates = JSON.stringify(periods)
  const taken = useMemo(
    () => countTakenUnits(allProjects, rentals, { periods: JSON.parse(dates), plannedFor }),
    [allProjects, rentals, dates, plannedFor],
  )
  const entries = useMemo((): GearEntry[] => {
    const records = new Map(stored.map((item) => [item.id, item]))
    const titles = new Map(register.map(({ id, __title }) => [id, __title]))
    const own = register.flatMap((item): GearEntry[] => {
      const record = records.get(item.id)
      const units = countUnits(item) - item.__partUnits
      if (!record || units < 1 || isOwnedGearDeleted(item) || statusOf(item) === 'lost') return []
      return [
        {
          kind: 'item',
          id: item.id,
          name: item.__title,
          section: item.__category,
          texts: [
            item.__deviceName,
            item.__deviceBrand,
            ...(item.serial_numbers ?? []),
            item.asset_tag,
            item.notes,
          ],
          item: record,
          brand: item.__deviceBrand,
          units,
          taken: Math.min(units, taken.get(item.id) ?? 0),
        },
      ]
    })
    const ofSets = hasSets
      ? storedSets.flatMap((set): GearEntry[] => {
          const members = (set.items ?? []).flatMap(({ owned_gear_id: id }) => titles.get(id) ?? [])
          if (set.deleted_at || !members.length) return []
          return [{ kind: 'set', id: set.id, name: set.name ?? '', section: 'sets', texts: members, set }]
        })
      : []
    const lookOf = ({ id, _sharedFromName: owner }: SharedGear | SharedGearSet) => ({
      id,
      section: `from ${owner}`,
      texts: [owner],
    })
    const borrowed = [
      ...((hasSets && shared?.sets) || []).map(
        (set): GearEntry => ({ ...lookOf(set), kind: 'set', name: set.name ?? '', set }),
      ),
      ...(shared?.items ?? []).map(
        (item): GearEntry => ({
          ...lookOf(item),
          kind: 'item',
          name: item.label ?? '',
          item,
          brand: '',
          units: countUnits(item),
        }),
      ),
    ]
    return [...ofSets, ...own, ...borrowed].sort((a, b) => compareNames(a.name, b.name))
  }, [register, stored, taken, hasSets, storedSets, shared])

  // What is chosen changes only the list of the chosen.
  const chosenShown = filter === 'chosen' ? chosen : null
  const rows = useMemo((): PickerRow<GearEntry>[] => {
    const plain = (shown: readonly GearEntry[]) =>
      shown.map((entry) => ({ type: 'entry' as const, id: entry.id, entry }))
    if (chosenShown) return plain([...chosenShown.values()].map(({ entry }) => entry))
    const fits = ({ section }: GearEntry) =>
      filter === 'all' ||
      section === filter ||
      (filter === 'shared' ? section.startsWith('from ') : gearDepartments.get(section) === filter)
    const shown = entries.filter(fits)
    if (settledQuery) {
      // What is called so comes before the sets that hold it.
      const isCalled = createMultiTermMatcher(settledQuery)
      const rank = ({ name }: GearEntry) => Number(!isCalled?.([name]))
      return plain(search(shown, settledQuery).toSorted((a, b) => rank(a) - rank(b)))
    }
    const groups = groupBy(shown, ({ section }) => section)
    const sections = [...order, ...[...groups.keys()].filter((section) => !order.includes(section)).sort()]
    return sections.flatMap((section) => {
      const group = groups.get(section)
      if (!group) return []
      return [
        { type: 'header' as const, id: `header-${section}`, slug: section, count: group.length },
        ...plain(group),
      ]
    })
  }, [entries, filter, settledQuery, chosenShown])
  const filters = useMemo((): GearFilter[] => {
    const sections = new Set(entries.map(({ section }) => section))
    const known = new Set([...sections].map((section) => gearDepartments.get(section)))
    return [
      ...(sections.has('sets') ? (['sets'] as const) : []),
      ...[...new Set(gearDepartments.values())].filter((department) => known.has(department)),
      ...([...sections].some((section) => section.startsWith('from ')) ? (['shared'] as const) : []),
    ]
  }, [entries])
  return { picked, rows, filters, isEmpty: entries.length === 0 }
}
