import { getAppState } from '@/core/state'
import type { GearTitle } from '@/data/owned-gear'
import { type GearSuggestion, makeRow, type RowOwner } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { GearItem } from '@/types'
import { createSuggester } from './createSuggester'

interface NewRowOptions {
  quantity?: number
  camera?: string
}

interface TypedRowOptions extends NewRowOptions {
  /** What is called so, where that was looked up already; null for nothing. */
  named?: GearSuggestion | null
}

/** Suggestions for a new row, and the rows that come of them. */
export function createNewRows(
  sources: Parameters<typeof createSuggester>[0],
  owner: RowOwner,
  titleOf: GearTitle,
) {
  const suggester = createSuggester(sources)
  const fromSuggestion = (
    { name, device, ownedGear: own, remembered: known }: GearSuggestion,
    options?: NewRowOptions,
  ): GearItem =>
    makeRow(
      {
        name,
        device,
        deviceId: device?.id ?? known?.deviceLibraryItemId,
        details: known?.details,
        ownedGear: own,
        ...options,
      },
      owner,
      getAppState().ownedGear,
    )
  return {
    ...suggester,
    fromSuggestion,
    /** A row as it was typed; under the exact name of a known device it stands for that. */
    fromText: (text: string, { named, ...options }: TypedRowOptions = {}): GearItem => {
      const name = text.trim()
      const known = named === undefined ? suggester.findByName(name) : named
      return known
        ? fromSuggestion(known, options)
        : makeRow({ name, ...options }, owner, getAppState().ownedGear)
    },
    /** Makes a row for this very item, whatever its condition: whoever calls this has asked. */
    fromOwnedGear: (record: OwnedGearItem, { name = titleOf(record), quantity = 1 } = {}): GearItem =>
      makeRow({ name, quantity, ownedGear: record, isChosen: true }, owner, getAppState().ownedGear),
  }
}
