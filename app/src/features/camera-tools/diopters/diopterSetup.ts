import {
  computeDiopterResult,
  type Diopter,
  defaultMount,
  diopterStrengths,
  isLensPositionEstimated,
  lensPositionOf,
  resolveDiopterLens,
  suggestDiopterPositions,
} from '@/data/camera-optics'
import { type CatalogLens, lensMounts } from '@/data/devices'
import { isRecord } from '@/shared/utils/plain'
import { numberOr, oneOf, type ToolSetup, textOr } from '../kit'

export interface PlacedDiopter {
  strength: number
  /** Null while the field is empty. */
  sensorDistanceMm: number | null
}

export interface DiopterSetup {
  /** The lens's name in the catalogue; "" for one whose figures are typed. */
  lens: string
  focalLengthMm: number | null
  closestFocusMm: number | null
  mount: string
  /** The length from the mount to the front; null is estimated from the focal length. */
  lensLengthMm: number | null
  diopters: readonly PlacedDiopter[]
}

export const mostDiopters = 4
export const limits = {
  focalLengthMm: [4, 2000],
  closestFocusMm: [20, 100_000],
  lensLengthMm: [10, 1000],
  sensorDistanceMm: [10, 3000],
} as const

const defaults: DiopterSetup = {
  lens: '',
  focalLengthMm: 50,
  closestFocusMm: 450,
  mount: defaultMount,
  lensLengthMm: null,
  diopters: [{ strength: 1, sensorDistanceMm: 157 }],
}

function readDiopters(stored: unknown): readonly PlacedDiopter[] {
  if (!Array.isArray(stored)) return defaults.diopters
  return stored
    .filter(isRecord)
    .slice(0, mostDiopters)
    .map(({ strength, sensorDistanceMm }) => ({
      strength: oneOf(diopterStrengths, 1, strength),
      sensorDistanceMm: numberOr(null, sensorDistanceMm, limits.sensorDistanceMm),
    }))
}

export const diopterTool: ToolSetup<DiopterSetup> = {
  key: 'diopters',
  defaults,
  read: (stored) => ({
    lens: textOr('', stored.lens),
    focalLengthMm: numberOr(defaults.focalLengthMm, stored.focalLengthMm, limits.focalLengthMm),
    closestFocusMm: numberOr(defaults.closestFocusMm, stored.closestFocusMm, limits.closestFocusMm),
    mount: oneOf(lensMounts, defaultMount, stored.mount),
    lensLengthMm: numberOr(null, stored.lensLengthMm, limits.lensLengthMm),
    diopters: readDiopters(stored.diopters),
  }),
}

/** The lens as its fields say it: they hold what the catalogue knows, and what somebody filled in. */
export function lensOf({ lens, focalLengthMm, closestFocusMm, mount, lensLengthMm }: DiopterSetup) {
  const meters = closestFocusMm === null ? null : closestFocusMm / 1000
  return resolveDiopterLens(
    {
      manualMode: lens === '',
      lensId: lens,
      manualFocalMm: focalLengthMm,
      manualMfdMeters: meters,
      mount,
      lensLengthMm,
    },
    lens ? [{ id: lens, name: lens, focalLengthMm, minFocusMeters: meters, mountKey: mount }] : [],
  )
}

/** Where the diopters sit when they are screwed on in their order. */
export function usualPlaces(setup: DiopterSetup, diopterCount = setup.diopters.length): number[] {
  const { flangeFocalDistanceMm, lensLengthMm } = lensOf(setup)
  return flangeFocalDistanceMm
    ? suggestDiopterPositions({ flangeFocalDistanceMm, lensLengthMm, diopterCount })
    : []
}

export const isPlacedAsUsual = (setup: DiopterSetup): boolean => {
  const places = usualPlaces(setup)
  return setup.diopters.every(({ sensorDistanceMm }, index) => sensorDistanceMm === places[index])
}

export function placeAsUsual(setup: DiopterSetup): DiopterSetup {
  const places = usualPlaces(setup)
  return {
    ...setup,
    diopters: setup.diopters.map((diopter, index) => ({
      ...diopter,
      sensorDistanceMm: places[index] ?? diopter.sensorDistanceMm,
    })),
  }
}

/** Diopters that sat in front of the old lens sit in front of the new one; those that somebody placed stay. */
export function withLens(setup: DiopterSetup, fields: Partial<DiopterSetup>): DiopterSetup {
  const next = { ...setup, ...fields }
  return isPlacedAsUsual(setup) ? placeAsUsual(next) : next
}

/** What the catalogue doesn't know is a field to fill in, and never the last lens's figure. A zoom starts at its long end. */
export const fieldsOfLens = (name: string, lens: CatalogLens | undefined): Partial<DiopterSetup> =>
  lens
    ? {
        lens: name,
        focalLengthMm: lens.focalLengths?.long ?? null,
        closestFocusMm: lens.minFocusMeters ? Math.round(lens.minFocusMeters * 1000) : null,
        lensLengthMm: lens.lengthMm ?? null,
        mount: oneOf(lensMounts, defaultMount, lens.mount),
      }
    : { lens: name }

/** How far the front of the lens is from the sensor. */
export function lensFrontOf(setup: DiopterSetup): number {
  const { flangeFocalDistanceMm, lensLengthMm } = lensOf(setup)
  return (flangeFocalDistanceMm ?? 0) + lensLengthMm
}

/** The size of the picture follows from a thin lens, which some real ones are far from. */
export const isSizeEstimated = (setup: DiopterSetup, lensPositionMm: number): boolean => {
  const { focalLengthMm, mfdMm } = lensOf(setup)
  const isKnown = focalLengthMm !== null && mfdMm !== null
  return (isKnown && isLensPositionEstimated({ focalLengthMm, mfdMm })) || lensPositionMm > lensFrontOf(setup)
}

export type DiopterAnswer =
  | Exclude<ReturnType<typeof computeDiopterResult>, { error: string }>
  | { problem: 'focalLength' | 'closestFocus' | 'place' | 'tooStrong' }
  | { problem: 'insideLens'; atMm: number }

/** The result, or what the page has to say in its place. */
export function answerDiopters(setup: DiopterSetup): DiopterAnswer {
  const { focalLengthMm, mfdMm } = lensOf(setup)
  if (focalLengthMm === null) return { problem: 'focalLength' }
  if (mfdMm === null) return { problem: 'closestFocus' }
  const diopters = setup.diopters.filter((diopter): diopter is Diopter => diopter.sensorDistanceMm !== null)
  if (diopters.length < setup.diopters.length) return { problem: 'place' }
  const lensFrontMm = lensFrontOf(setup)
  const result = computeDiopterResult({ focalLengthMm, mfdMm, diopters, lensFrontMm })
  if (!('error' in result)) return result
  const lensAt = Math.min(lensPositionOf({ focalLengthMm, mfdMm }), lensFrontMm)
  const inside = diopters.find(({ sensorDistanceMm }) => sensorDistanceMm <= lensAt)
  return inside ? { problem: 'insideLens', atMm: inside.sensorDistanceMm } : { problem: 'tooStrong' }
}
