import { flangeDistanceOf } from '@/data/devices'
import { isPositive } from './shim'

/** The mount of lenses for which nobody named one. */
export const defaultMount = 'PL'

interface PositionInput {
  flangeFocalDistanceMm: number
  lensLengthMm: number
  diopterCount: number
  firstClearanceMm?: number
  stackOffsetMm?: number
}

/** Where diopters sit that are screwed on one after the other. */
export function suggestDiopterPositions({
  flangeFocalDistanceMm,
  lensLengthMm,
  diopterCount,
  firstClearanceMm = 5,
  stackOffsetMm = 6,
}: PositionInput): number[] {
  if (!isPositive(flangeFocalDistanceMm))
    throw new Error('flangeFocalDistanceMm must be a positive finite number')
  if (!isPositive(lensLengthMm)) throw new Error('lensLengthMm must be a positive finite number')
  if (!Number.isInteger(diopterCount) || diopterCount < 0)
    throw new Error('diopterCount must be a non-negative integer')
  const first = flangeFocalDistanceMm + lensLengthMm + firstClearanceMm
  return Array.from({ length: diopterCount }, (_, place) => first + place * stackOffsetMm)
}

export interface DiopterLens {
  id: string
  name: string
  focalLengthMm: number | null
  minFocusMeters: number | null
  mountKey: string | null
}

export interface DiopterLensState {
  manualMode: boolean
  lensId: string | null
  manualFocalMm: number | null
  manualMfdMeters: number | null
  mount: string | null
  lensLengthMm: number | null
}

/** The length of lenses for which nobody noted one: about 100 mm, and longer from 90 mm of focal length on. */
const usualLength = (focalLengthMm: number | null) =>
  focalLengthMm !== null && focalLengthMm > 90 ? focalLengthMm + 20 : 100

/** The lens that was chosen or typed, with what the sums need of it. */
export function resolveDiopterLens(state: DiopterLensState, lenses: readonly DiopterLens[]) {
  const lens = state.manualMode ? undefined : lenses.find(({ id }) => id === state.lensId)
  const typed = (value: number | null) => (state.manualMode && isPositive(value) ? value : null)
  const focalLengthMm = lens ? lens.focalLengthMm : typed(state.manualFocalMm)
  const mfdMeters = lens ? lens.minFocusMeters : typed(state.manualMfdMeters)
  const mount = lens?.mountKey || state.mount || defaultMount
  return {
    focalLengthMm,
    mfdMeters,
    mfdMm: mfdMeters === null ? null : mfdMeters * 1000,
    mount,
    mountFromCatalog: lens?.mountKey ?? null,
    flangeFocalDistanceMm: flangeDistanceOf(mount) ?? null,
    lensLengthMm: isPositive(state.lensLengthMm) ? state.lensLengthMm : usualLength(focalLengthMm),
    lensName: lens?.name ?? null,
    isCatalog: lens !== undefined,
    awaitingLensSelection: !state.manualMode && lens === undefined,
  }
}
