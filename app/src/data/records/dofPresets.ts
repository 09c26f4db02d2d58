import type { DofState } from '@/data/camera-optics'
import { list, mapRecords, nameOf, withFields, withRowIds } from '@/shared/utils/shape'
import { singleRecord } from '../recordKind'

/** What the depth-of-field simulator is set to, and what that came from. */
export interface DofSetup extends DofState {
  /** A camera of the catalogue; null for a sensor whose size somebody typed. */
  selectedCameraId: string | null
  /** Names, for whoever doesn't have the camera or lens in their catalogue; "" where the figures are typed. */
  camera: string
  sensorMode: string
  lens: string
}

/** Settings of the simulator that were saved under a name. */
export interface DofPreset extends Partial<DofSetup> {
  id: string
  name: string
}

export interface DofPresetList {
  /** The list is missing until somebody saves the first preset. */
  presets?: DofPreset[]
}

declare module '@/types/appState' {
  interface AppState {
    dofPresets: DofPresetList
  }
}

/** Saved setups of the depth-of-field simulator. */
export const dofPresets = singleRecord<DofPresetList>('dofPresets', {
  refersTo: { selectedCameraId: 'deviceLibrary' },
  read: (stored) =>
    stored.presets === undefined ? stored : withFields(stored, { presets: readDofPresets(stored.presets) }),
})

/**
 * Gives ids to older presets, which have none: two devices have to give the same. The simulator checks the values when
 * it uses them.
 */
export const readDofPresets = (stored: unknown): DofPreset[] =>
  withRowIds(
    mapRecords<DofPreset>(list(stored), (preset) => withFields(preset, { name: nameOf(preset.name) })),
    ({ name }) => name,
  )
