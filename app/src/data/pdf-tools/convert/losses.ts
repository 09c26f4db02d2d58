/** What can be missing in a result, counted: "A chart and 2 pictures are missing." */
export const lostThings = ['chart', 'picture', 'drawing', 'document', 'media'] as const
export type LostThing = (typeof lostThings)[number]

export type LostSigns = 'rightToLeft' | 'noFont' | 'offline'

/**
 * What didn't come along. Nothing is lost in silence: a reader counts here whatever it leaves out that a person would
 * have seen.
 */
export interface ConversionLosses {
  missing?: Partial<Record<LostThing, number>>
  /** Cells whose formula was never worked out. */
  unsolvedCells?: number
  /** A table was longer: only so many rows were read. */
  rowLimit?: number
  /** The file breaks off: what it holds until there was read. */
  isEndMissing?: boolean
  /** Text that could not be shown: scripts that no font here has, or whose font needs a network first. */
  signs?: readonly LostSigns[]
}

/** Counts while a file is read. */
export class LossCounter {
  readonly losses: ConversionLosses
  constructor(losses: ConversionLosses = {}) {
    this.losses = { ...losses, missing: { ...losses.missing } }
  }
  add(thing: LostThing, count = 1): void {
    this.losses.missing = { ...this.losses.missing, [thing]: (this.losses.missing?.[thing] ?? 0) + count }
  }
}
