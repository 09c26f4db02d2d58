import { type GearTitle, libraryIdOf, ownedGearTitle } from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { GearUsage, TimeEntry } from '@/data/records/timeEntries'

export interface GearUsageKey {
  syncKey: string
  kind: 'gear' | 'set'
  refId: string
  name: string
  deviceLibraryItemId: string | null
  setId: string | null
}

export interface SetMember {
  ownedId: string
  name: string
  quantity: number
  deviceLibraryItemId: string | null
}

/** One piece of gear, or one set, with all days on which a timesheet used it. */
export interface GearAggregate extends GearUsageKey {
  /** The most that was used on one day. */
  quantity: number
  /** "YYYY-MM-DD", sorted */
  usageDates: string[]
  setName: string | null
  members: SetMember[] | null
}

const wholeUnits = (value: unknown) => Math.max(1, Math.floor(Number(value)) || 1)

/** What a used piece is known by, also after its own record has gone. */
export function gearUsageSyncKey(
  { kind, refId, syncKey, snapshotName, deviceLibraryItemId }: GearUsage,
  ownedGear: readonly OwnedGearItem[],
  gearSets: readonly GearSet[],
  titleOf: GearTitle = ownedGearTitle,
): GearUsageKey {
  if (kind === 'set') {
    const set = gearSets.find(({ id }) => id === refId)
    return {
      syncKey: syncKey || `set:${refId}`,
      kind: 'set',
      refId,
      name: snapshotName || set?.name || '',
      deviceLibraryItemId: deviceLibraryItemId ?? null,
      setId: refId,
    }
  }
  const item = ownedGear.find(({ id }) => id === refId)
  return {
    syncKey: syncKey || `gear:${refId}`,
    kind: 'gear',
    refId,
    name: snapshotName || (item ? titleOf(item) : ''),
    deviceLibraryItemId: deviceLibraryItemId || (item && libraryIdOf(item)) || null,
    setId: null,
  }
}

export const listSetMembers = (
  setId: string,
  gearSets: readonly GearSet[],
  ownedGear: readonly OwnedGearItem[],
  titleOf: GearTitle = ownedGearTitle,
): SetMember[] =>
  (gearSets.find(({ id }) => id === setId)?.items ?? []).map(({ owned_gear_id, quantity }) => {
    const item = ownedGear.find(({ id }) => id === owned_gear_id)
    return {
      ownedId: owned_gear_id,
      name: (item && titleOf(item)) || owned_gear_id || '',
      quantity: wholeUnits(quantity),
      deviceLibraryItemId: (item && libraryIdOf(item)) || null,
    }
  })

/** What a project's gear list should say of the days of its timesheets, by the key of each piece. */
export function aggregateGearUsage(
  entries: readonly TimeEntry[],
  ownedGear: readonly OwnedGearItem[],
  gearSets: readonly GearSet[],
  titleOf: GearTitle = ownedGearTitle,
): Map<string, GearAggregate> {
  const found = new Map<string, GearAggregate>()
  const days = entries.filter(({ date, deleted }) => date && !deleted)
  // The last day gives the name: earlier ones may be handed in, and keep theirs.
  for (const { date, gearUsage = [] } of days.sort((a, b) => a.date.localeCompare(b.date))) {
    for (const usage of gearUsage) {
      const key = gearUsageSyncKey(usage, ownedGear, gearSets, titleOf)
      const isSet = key.setId !== null
      const aggregate = found.get(key.syncKey) ?? {
        ...key,
        quantity: 0,
        usageDates: [],
        setName: isSet ? key.name : null,
        members: isSet ? listSetMembers(key.refId, gearSets, ownedGear, titleOf) : null,
      }
      aggregate.quantity = Math.max(aggregate.quantity, wholeUnits(usage.quantity))
      if (usage.snapshotName) aggregate.name = usage.snapshotName
      found.set(key.syncKey, aggregate)
      if (aggregate.usageDates.at(-1) !== date) aggregate.usageDates.push(date)
    }
  }
  return found
}
