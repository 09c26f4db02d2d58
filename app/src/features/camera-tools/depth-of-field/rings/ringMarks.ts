import { type LengthUnits, millimetres } from '@/data/camera-optics'

/** What a ring has engraved: the values that it snaps to, in their order, and where they stand in pixels. */
export interface RingMark {
  value: number
  place: number
  label?: string
  /** Where marks crowd together only some of them have a line. */
  hasLine?: boolean
}

/** Stands for the mark ∞ of the focus ring; JSON and formulas take it like any other distance. */
export const farthest = 1e6

/** Values between two marks stand between them, others at the end of the ring. */
export function placeOf(marks: readonly RingMark[], value: number): number {
  const next = marks.findIndex((mark) => mark.value >= value)
  const after = marks[next] ?? marks.at(-1)
  const before = marks[next - 1] ?? after
  if (!after || !before) return 0
  if (next < 1 || after.value === before.value) return after.place
  const share = (value - before.value) / (after.value - before.value)
  return before.place + share * (after.place - before.place)
}

export const markAt = (marks: readonly RingMark[], place: number): RingMark | undefined =>
  marks.reduce<RingMark | undefined>(
    (nearest, mark) =>
      nearest && Math.abs(nearest.place - place) <= Math.abs(mark.place - place) ? nearest : mark,
    undefined,
  )

/** The value some marks further. From between two marks the first step leads to the next one. */
export function markFrom(marks: readonly RingMark[], value: number, steps: number): RingMark | undefined {
  const next = marks.findIndex((mark) => mark.value > value + 1e-9)
  const above = next < 0 ? marks.length : next
  const isOnMark = Math.abs((marks[above - 1]?.value ?? Number.NaN) - value) < 1e-9
  const index = steps > 0 ? above - 1 + steps : above + steps - (isOnMark ? 1 : 0)
  return marks[Math.min(marks.length - 1, Math.max(0, index))]
}

const fullStops = [0.7, 1, 1.4, 2, 2.8, 4, 5.6, 8, 11, 16, 22, 32]
const thirds = [
  0.7, 0.8, 0.9, 1, 1.1, 1.2, 1.4, 1.6, 1.8, 2, 2.2, 2.5, 2.8, 3.2, 3.5, 4, 4.5, 5, 5.6, 6.3, 7.1, 8, 9, 10,
  11, 13, 14, 16, 18, 20, 22, 25, 29, 32,
]
const pixelsPerStop = 54

/** Two stops further, as far as lenses go. */
export const closedDown = (aperture: number): number =>
  thirds.find((stop) => stop >= 2 * aperture - 0.2) ?? aperture

/** Third stops from wide open on. */
export function stopMarks(wideOpen: number | undefined, write: (value: number) => string): RingMark[] {
  const values = wideOpen ? [wideOpen, ...thirds.filter((stop) => stop > wideOpen + 0.01)] : thirds
  const isLabelled = (value: number) =>
    value === wideOpen || (fullStops.includes(value) && value > (wideOpen ?? 0) * 1.18)
  return values.map((value) => ({
    value,
    place: 2 * Math.log2(value) * pixelsPerStop,
    label: isLabelled(value) ? write(value) : undefined,
  }))
}

const usualLenses = [
  8, 10, 12, 14, 16, 18, 21, 25, 28, 32, 35, 40, 50, 65, 75, 85, 100, 135, 150, 180, 200, 250, 300, 400, 500,
  600, 800, 1000,
]

/** The lenses of a series, or those that most series have, side by side. */
export const lensMarks = (
  focalLengths: readonly number[] | undefined,
  write: (value: number) => string,
): RingMark[] =>
  (focalLengths ?? usualLenses).map((value, index) => ({ value, place: index * 46, label: write(value) }))

/** Every millimetre of a zoom. */
export function zoomMarks(short: number, long: number, write: (value: number) => string): RingMark[] {
  const place = (value: number) => 170 * Math.log2(value)
  const first = Math.floor(short) + 1
  const between = Array.from({ length: Math.ceil(long) - first }, (_, index) => first + index)
  const labelled = [short, long]
  for (const value of usualLenses) {
    if (
      value > short &&
      value < long &&
      labelled.every((other) => Math.abs(place(other) - place(value)) > 32)
    )
      labelled.push(value)
  }
  return [short, ...between, long].map((value) => ({
    value,
    place: place(value),
    label: labelled.includes(value) ? write(value) : undefined,
    hasLine: value % (value < 50 ? 1 : value < 100 ? 5 : 10) === 0,
  }))
}

/** Distances between two marks, in metres or in feet. */
const steps = {
  metric: [0.001, 0.002, 0.005, 0.01, 0.02, 0.05, 0.1, 0.2, 0.5, 1, 2, 5, 10, 20, 50, 100, 200, 500],
  imperial: [1 / 48, 1 / 24, 1 / 12, 1 / 6, 1 / 4, 1 / 2, 1, 2, 5, 10, 20, 50, 100, 200, 500, 1000],
}

/** The finest round step that is at least so long; lengths in metres. */
export function roundStep(metres: number, units: LengthUnits): number {
  const unit = units === 'metric' ? 1 : millimetres.ft / 1000
  const step = steps[units].find((each) => each * unit >= metres) ?? steps[units].at(-1) ?? 1
  return step * unit
}

const isMultiple = (value: number, step: number) => Math.abs(value / step - Math.round(value / step)) < 1e-6

/** Labels at round distances, and between two of them one more where there is room. */
function labelledMarks(
  marks: readonly RingMark[],
  room: number,
  isRound: (metres: number, room: number) => boolean,
): ReadonlySet<RingMark> {
  const labelled = new Set<RingMark>()
  const addWhereFree = (candidates: readonly RingMark[], distance: number) => {
    for (const mark of candidates) {
      if (
        -mark.place >= distance &&
        [...labelled].every(({ place }) => Math.abs(place - mark.place) >= distance)
      )
        labelled.add(mark)
    }
  }
  addWhereFree(
    marks.filter(({ value }) => isRound(value, room)),
    room * 0.7,
  )
  addWhereFree(
    marks.filter(({ value }) => isRound(value, room / 2)),
    room,
  )
  return labelled
}

/**
 * As on a lens: the distances crowd together towards ∞, and what is sharp is equally wide wherever the focus is.
 * `pixels` is how far the ring turns from ∞ to 1 m.
 */
export function focusMarks(
  closest: number,
  pixels: number,
  units: LengthUnits,
  write: (metres: number) => string,
): RingMark[] {
  const marks: RingMark[] = []
  const stepAt = (metres: number, room: number) => roundStep((room * metres ** 2) / pixels, units)
  for (let value = closest; pixels / value > 7 && marks.length < 2000; ) {
    marks.push({ value, place: -pixels / value })
    const step = stepAt(value, 8)
    value = Number(((Math.floor(value / step + 1e-6) + 1) * step).toFixed(6))
  }
  const labelled = labelledMarks(marks, units === 'metric' ? 34 : 48, (metres, room) =>
    isMultiple(metres, stepAt(metres, room)),
  )
  return [
    ...marks.map((mark) => (labelled.has(mark) ? { ...mark, label: write(mark.value) } : mark)),
    { value: farthest, place: 0, label: '∞' },
  ]
}
