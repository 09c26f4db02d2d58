import { getSingle, updateSingle } from '@/core/records'
import { type DofPreset, dofPresets, readDofPresets } from '@/data/records/dofPresets'

/** The key under which presets stood before they were records. */
const olderKey = 'dof-simulator-presets'

/** The presets of this user; older ones move here when they are first asked for. */
export function loadDofPresets(): readonly DofPreset[] {
  const { presets } = getSingle(dofPresets)
  if (presets) return presets
  try {
    const text = localStorage.getItem(olderKey)
    if (text === null) return []
    const older = readDofPresets(JSON.parse(text))
    saveDofPresets(() => older)
    localStorage.removeItem(olderKey)
    return older
  } catch {
    return [] // Blocked storage, or a list that can't be read: it stays where it is.
  }
}

/**
 * Takes what to do with the list and no new list, which would lack what another window or device has added meanwhile.
 * Other devices follow.
 */
export const saveDofPresets = (update: (presets: readonly DofPreset[]) => readonly DofPreset[]): void =>
  updateSingle(dofPresets, (stored) => ({ ...stored, presets: [...update(stored.presets ?? [])] }))
