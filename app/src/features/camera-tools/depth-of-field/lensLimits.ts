import { imageDistanceForTotal } from '@/data/camera-optics'
import { type CatalogLens, lensSeriesOf } from '@/data/devices'
import type { LensSetup } from './dofSetup'

/** What a lens of the catalogue can be set to. */
export interface LensLimits {
  /** Of its series, for the ring that changes the lens; of a zoom just the two ends. */
  focalLengths?: readonly number[]
  isZoom: boolean
  wideOpen?: number
  /** In metres from the lens. */
  closestFocus?: number
}

const isSameSeries = (a: CatalogLens, b: CatalogLens) =>
  a.brand === b.brand && lensSeriesOf(a.brand, a.name) === lensSeriesOf(b.brand, b.name)

const isZoom = ({ focalLengths }: CatalogLens) => !!focalLengths && focalLengths.long > focalLengths.short

/** The primes that are made to go together. */
export const seriesOf = (lens: CatalogLens, lenses: readonly CatalogLens[]): CatalogLens[] =>
  lenses
    .filter((other) => !isZoom(other) && other.focalLengths && isSameSeries(lens, other))
    .sort((a, b) => (a.focalLengths?.short ?? 0) - (b.focalLengths?.short ?? 0))

/** Lenses say their closest focus from the sensor; nearer than four focal lengths a thin lens stands half-way. */
function closestFocusOf({ minFocusMeters, focalLengths }: CatalogLens): number | undefined {
  if (!minFocusMeters || !focalLengths) return undefined
  const total = minFocusMeters * 1000
  const image = total < 4 * focalLengths.short ? total / 2 : imageDistanceForTotal(total, focalLengths.short)
  return Math.round(total - image) / 1000
}

export function limitsOf(lens: CatalogLens | undefined, lenses: readonly CatalogLens[]): LensLimits {
  if (!lens) return { isZoom: false }
  const { focalLengths, tStop } = lens
  return {
    isZoom: isZoom(lens),
    focalLengths: isZoom(lens)
      ? focalLengths && [focalLengths.short, focalLengths.long]
      : [...new Set(seriesOf(lens, lenses).flatMap(({ focalLengths }) => focalLengths?.short ?? []))],
    wideOpen: tStop,
    closestFocus: closestFocusOf(lens),
  }
}

/** The new lens, and a stop that it has. */
export function withLens(setup: LensSetup, name: string, lens: CatalogLens | undefined): LensSetup {
  if (!lens?.focalLengths) return { ...setup, lens: name }
  const { short, long } = lens.focalLengths
  return {
    lens: name,
    focalLength: Math.min(long, Math.max(short, setup.focalLength)),
    aperture: Math.max(lens.tStop ?? 0, setup.aperture),
  }
}

/** Turning the ring of a prime takes another lens of its series. */
export function withFocalLength(
  setup: LensSetup,
  focalLength: number,
  lenses: readonly CatalogLens[],
): LensSetup {
  const lens = lenses.find(({ name }) => name === setup.lens)
  if (!lens || isZoom(lens)) return { ...setup, focalLength }
  const next = seriesOf(lens, lenses).find(({ focalLengths }) => focalLengths?.short === focalLength)
  return next ? withLens(setup, next.name, next) : { ...setup, lens: '', focalLength }
}
