import { overlapOf, polygonArea, type Quad } from '@/data/scanner'

/** How many outlines at rest are a lock: that takes 0.6 s at `looksPerSecond`. */
export const outlinesForLock = 10
export const looksPerSecond = 15
const stableOverlap = 0.92
/** A sheet fills at least this part of the picture. */
const leastShare = 0.15
const timeoutMs = 5000

export interface QuadStability {
  status: 'looking' | 'locked' | 'timeout'
  /** How much of each outline the next one covers, on average. */
  score: number
  /** How near the lock is, from 0 to 1. */
  lockProgress: number
}

interface Moment {
  frameArea: number
  lockStartedAt: number | null
  now: number
}

/** Whether the sheet has held still for long enough to be photographed. */
export function evaluateQuadStability(
  recent: readonly (Quad | null)[],
  { frameArea, lockStartedAt, now }: Moment,
): QuadStability {
  const sheets = recent.filter(
    (quad) => quad !== null && polygonArea(quad) >= frameArea * leastShare,
  ) as Quad[]
  if (sheets.length < outlinesForLock) {
    const isLate = lockStartedAt !== null && now - lockStartedAt > timeoutMs
    return { status: isLate ? 'timeout' : 'looking', score: 0, lockProgress: 0 }
  }
  const overlaps = sheets.slice(1).map((quad, index) => overlapOf(quad, sheets[index] as Quad))
  const stable = overlaps.filter((overlap) => overlap >= stableOverlap).length
  const score = overlaps.reduce((sum, overlap) => sum + overlap, 0) / overlaps.length
  return stable >= outlinesForLock - 1
    ? { status: 'locked', score, lockProgress: 1 }
    : { status: 'looking', score, lockProgress: stable / overlaps.length }
}
