import { lensPositionOf } from '@/data/camera-optics'
import { type CatalogLens, lensSeriesOf } from '@/data/devices'
import type { DofSetup, LensSetup } from './dofSetup'

/** What a lens of the catalogue can be set to. */
export interface LensLimits {
  /** The lengths of the lens's series, for the ring that changes the lens; of a zoom just the two ends. */
  focalLengths?: readonly number[]
  isZoom: boolean
  wideOpen?: number
  /** The shortest distance that the lens can focus on, in metres. */
  closestFocus?: number
  /** How much wider than the sensor it sees. */
  squeeze?: number
}

const isSameSeries = (a: CatalogLens, b: CatalogLens) =>
  a.brand === b.brand && lensSeriesOf(a.brand, a.name) === lensSeriesOf(b.brand, b.name)

const isZoom = ({ focalLengths }: CatalogLens) => !!focalLengths && focalLengths.long > focalLengths.short

const knownSeries = new WeakMap<CatalogLens, readonly CatalogLens[]>()

/** The primes that are made to go together. Looked for once: the ring asks with each lens that it passes. */
function seriesOf(lens: CatalogLens, lenses: readonly CatalogLens[]): readonly CatalogLens[] {
  let series = knownSeries.get(lens)
  if (!series) {
    series = lenses
      .filter((other) => !isZoom(other) && other.focalLengths && isSameSeries(lens, other))
      .sort((a, b) => (a.focalLengths?.short ?? 0) - (b.focalLengths?.short ?? 0))
    for (const other of series) knownSeries.set(other, series)
  }
  return series
}

/** Lenses say their closest focus from the sensor. */
function closestFocusOf({ minFocusMeters, focalLengths }: CatalogLens): number | undefined {
  if (!minFocusMeters || !focalLengths) return undefined
  const lens = { focalLengthMm: focalLengths.short, mfdMm: minFocusMeters * 1000 }
  return Math.round(lens.mfdMm - lensPositionOf(lens)) / 1000
}

export function limitsOf(lens: CatalogLens | undefined, lenses: readonly CatalogLens[]): LensLimits {
  if (!lens) return { isZoom: false }
  const { focalLengths, tStop, squeeze } = lens
  return {
    isZoom: isZoom(lens),
    focalLengths: isZoom(lens)
      ? focalLengths && [focalLengths.short, focalLengths.long]
      : [...new Set(seriesOf(lens, lenses).flatMap(({ focalLengths }) => focalLengths?.short ?? []))],
    wideOpen: tStop,
    closestFocus: closestFocusOf(lens),
    squeeze,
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

/** No lens focuses nearer than it can: another one may need more distance. */
export function withinReach(
  setup: DofSetup,
  next: LensSetup,
  lenses: readonly CatalogLens[],
): Partial<DofSetup> {
  const lens = lenses.find(({ name }) => name === next.lens)
  const closest = lens && closestFocusOf(lens)
  return closest && closest > setup.focusDistance ? { ...next, focusDistance: closest } : next
}
