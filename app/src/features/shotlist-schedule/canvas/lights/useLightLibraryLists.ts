import { useMemo } from 'react'
import { useProject } from '@/core/projects'
import { type CatalogRow, catalogRows, classifyGearCategory } from '@/data/devices'
import { classifyLightFixture, type FixtureClassification } from '@/data/lighting'
import {
  findOnGearList,
  type GearListHit,
  gearListIndexOf,
  isLightingCategory,
  listGearListEntries,
} from '@/data/projects'
import type { PlacedDevice } from '@/data/records/floorPlanNodes'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { compareNames } from '@/shared/utils/compareNames'
import { normalizeSearchText, rankMatches } from '@/shared/utils/searchUtils'
import type { Project } from '@/types'

export type FixtureKind = 'lights' | 'modifiers'

export interface Fixture {
  id?: string
  name: string
  device: PlacedDevice
  symbol: FixtureClassification
  /** The fixture is from somebody's own library, or was typed on the gear list. */
  isOwn?: boolean
  hit?: GearListHit
}

/** Flags and frames are rigged in front of lamps like everything else that shapes light. */
const tables: Record<FixtureKind, ReadonlySet<string>> = {
  lights: new Set(['lights']),
  modifiers: new Set(['modifiers', 'flagsAndFrames']),
}

/** A lamp that nobody's library has: its name is all that says what it is. */
export const typedLamp = (name: string): Fixture => fixtureOf('lights', { name, type: name }, true)

export function fixtureOf(kind: FixtureKind, device: PlacedDevice, isOwn = false): Fixture {
  const symbol = classifyLightFixture(kind === 'lights' ? { baseLight: device } : { modifier: device })
  return { id: device.id, name: device.name, device, symbol, ...(isOwn && { isOwn }) }
}

const noGear = { categories: [], temporaryGear: [] }

/** Tape and cases stand among the lamps too. */
const mayBe: Record<FixtureKind, RegExp> = {
  lights: /^light_(?!stands|modifiers)|^accessories_misc$/,
  modifiers: /^light_modifiers$/,
}

/** What somebody typed among the lamps of the gear list, and no library knows. */
function typedFixtures(
  { categories }: Pick<Project, 'categories'>,
  known: ReadonlySet<string>,
  kind: FixtureKind,
): Fixture[] {
  return listGearListEntries({ categories: categories.filter(isLightingCategory) }).flatMap(({ name }) =>
    known.has(normalizeSearchText(name)) || !mayBe[kind].test(classifyGearCategory({ name }))
      ? []
      : fixtureOf(kind, { name, type: name }, true),
  )
}

/** The lamps of the catalogue and of one's own library, or what goes in front of them. */
const listFixtureDevices = (rows: readonly CatalogRow[], kind: FixtureKind): Fixture[] =>
  rows
    .filter(({ category }) => tables[kind].has(category))
    .map(({ id, key: name, row }) => fixtureOf(kind, { ...row, id, name }, row.isCustom === true))

/** Lamps, or what goes in front of them; those on the gear list come first. */
export function useLightLibraryLists(projectId: string, kind: FixtureKind, query = ''): readonly Fixture[] {
  const { deviceCatalog } = useDeviceContext()
  const project = useProject(projectId)
  const { categories, temporaryGear } = project ?? noGear
  const rows = useMemo(() => [...catalogRows(deviceCatalog ?? {}).values()], [deviceCatalog])
  const devices = useMemo(() => listFixtureDevices(rows, kind), [rows, kind])
  const known = useMemo(() => new Set(rows.map(({ key }) => normalizeSearchText(key))), [rows])
  return useMemo(() => {
    const index = gearListIndexOf({ categories, temporaryGear })
    const all = [...devices, ...typedFixtures({ categories }, known, kind)]
      .sort((first, second) => compareNames(first.name, second.name))
      .map((fixture) => {
        const hit = findOnGearList(index, { deviceId: fixture.id, name: fixture.name })
        return hit ? { ...fixture, hit } : fixture
      })
    const found = query.trim() ? rankMatches(all, query, ({ name }) => [name]) : all
    return [...found.filter(({ hit }) => hit), ...found.filter(({ hit }) => !hit)]
  }, [devices, known, kind, query, categories, temporaryGear])
}
