import type { DofSetup } from '@/data/records/dofPresets'
import { isRecord } from '@/shared/utils/plain'
import { numberOr, type ToolSetup, textOr } from '../kit'
import { farthest } from './rings/ringMarks'

export type { DofSetup } from '@/data/records/dofPresets'

/** What can differ in a comparison: lens and stop. Camera, focus and scene are the same. */
export type LensSetup = Pick<DofSetup, 'lens' | 'focalLength' | 'aperture'>

export interface DofPage extends DofSetup {
  /** The second setup while two stand side by side. */
  compared: LensSetup | null
}

export const limits = {
  focalLength: [1, 5000],
  teleconverter: [0.5, 4],
  aperture: [0.5, 128],
  focusDistance: [0.01, farthest],
  distance: [0.1, 1000],
  sensor: [1, 200],
  coc: [0.001, 1],
} as const

const defaults: DofPage = {
  selectedCameraId: null,
  camera: '',
  sensorMode: '',
  lens: '',
  sensorWidthMm: 36,
  sensorHeightMm: 24,
  focalLength: 50,
  teleconverter: 1,
  aperture: 2.8,
  focusDistance: 3,
  subjectDistance: 3,
  backgroundDistance: 10,
  customCoC: 0,
  compared: null,
}

type Stored = Readonly<Record<string, unknown>>

const readLensSetup = (stored: Stored): LensSetup => ({
  lens: textOr('', stored.lens),
  focalLength: numberOr(defaults.focalLength, stored.focalLength, limits.focalLength) ?? defaults.focalLength,
  aperture: numberOr(defaults.aperture, stored.aperture, limits.aperture) ?? defaults.aperture,
})

/** Every figure is always there: the simulator has an answer from the first moment on. */
export function readDofSetup(stored: Stored): DofSetup {
  const number = (name: keyof typeof defaults & string, range: readonly [number, number]) =>
    numberOr(defaults[name] as number, stored[name], range) ?? (defaults[name] as number)
  return {
    ...readLensSetup(stored),
    selectedCameraId: textOr(null, stored.selectedCameraId),
    camera: textOr('', stored.camera),
    sensorMode: textOr('', stored.sensorMode),
    sensorWidthMm: number('sensorWidthMm', [0, limits.sensor[1]]),
    sensorHeightMm: number('sensorHeightMm', [0, limits.sensor[1]]),
    teleconverter: number('teleconverter', limits.teleconverter),
    focusDistance: number('focusDistance', limits.focusDistance),
    subjectDistance: number('subjectDistance', limits.distance),
    backgroundDistance: number('backgroundDistance', limits.distance),
    customCoC: number('customCoC', [0, limits.coc[1]]),
  }
}

export const dofTool: ToolSetup<DofPage> = {
  key: 'depthOfField',
  defaults,
  read: (stored) => ({
    ...readDofSetup(stored),
    compared: isRecord(stored.compared) ? readLensSetup(stored.compared) : null,
  }),
}

interface Sensor {
  widthMm?: number
  heightMm?: number
}

/** A new camera brings the size of its sensor, where it says one, and a scene where there is none yet. */
export const withCamera = (
  setup: DofSetup,
  camera: Pick<DofSetup, 'selectedCameraId' | 'camera'>,
  mode: (Sensor & { name: string }) | undefined,
): Partial<DofSetup> => ({
  ...camera,
  sensorMode: mode?.name ?? '',
  ...(mode?.widthMm &&
    mode.heightMm && {
      sensorWidthMm: mode.widthMm,
      sensorHeightMm: mode.heightMm,
      subjectDistance: setup.subjectDistance || 3,
      backgroundDistance: setup.backgroundDistance || 10,
    }),
})
