/*
 * Works out which shooting days each actor is blocked on and tallies the results for the whole
 * cast. A character's availability is reduced to blocked periods, each shooting day is tested
 * against them, and the share of blocked days decides the status. Days are compared as strings, so
 * day keys and period ends must share the YYYY-MM-DD form.
 */
import type { Character } from '@/data/records/characters'

export type CastStatus = 'AVAILABLE' | 'PARTIAL' | 'UNAVAILABLE' | 'UNKNOWN'

export interface BlockedPeriod {
  from: string
  to: string
  reason: string
}

export interface CastAvailability {
  status: CastStatus
  /** Shooting days, as "YYYY-MM-DD", on which the actor can't work. */
  blockedDates: string[]
  blockedCount: number
  freeCount: number
  totalDays: number
  ranges: BlockedPeriod[]
}

export interface CastRoster {
  shootDateKeys: readonly string[]
  byId: ReadonlyMap<string, CastAvailability>
  counts: Readonly<Record<CastStatus, number>>
  totalDays: number
  hasShootDates: boolean
}

/**
 * An entry without a status counts as unavailable; one that lacks either end is dropped.
 */
const readPeriods = ({ availability }: Pick<Character, 'availability'>): BlockedPeriod[] =>
  (availability ?? []).flatMap(({ from, to, status, reason }) =>
    from && to && (status ?? 'unavailable') === 'unavailable'
      ? { from, to, reason: reason?.trim() ?? '' }
      : [],
  )

/** Whether an actor can work on the shooting days. */
export function computeCastAvailability(
  character: Pick<Character, 'availability'>,
  shootDateKeys: readonly string[],
): CastAvailability {
  const ranges = readPeriods(character)
  // Both ends are inclusive, and a day inside two overlapping periods is still listed once.
  const blockedDates = shootDateKeys.filter((day) => ranges.some(({ from, to }) => from <= day && day <= to))
  const totalDays = shootDateKeys.length
  const blockedCount = blockedDates.length
  // The empty schedule is tested first, because 0 of 0 blocked days would otherwise read as
  // UNAVAILABLE.
  const status = !totalDays
    ? 'UNKNOWN'
    : blockedCount === totalDays
      ? 'UNAVAILABLE'
      : blockedCount
        ? 'PARTIAL'
        : 'AVAILABLE'
  return { status, blockedDates, blockedCount, freeCount: totalDays - blockedCount, totalDays, ranges }
}

export function summarizeCast(
  characters: readonly Character[],
  shootDateKeys: readonly string[],
): CastRoster {
  const byId = new Map(
    characters.map((character) => [character.id, computeCastAvailability(character, shootDateKeys)]),
  )
  const counts = { AVAILABLE: 0, PARTIAL: 0, UNAVAILABLE: 0, UNKNOWN: 0 }
  // Counting from the map counts characters that share an id once, with the last one's result.
  for (const { status } of byId.values()) counts[status] += 1
  return {
    shootDateKeys,
    byId,
    counts,
    totalDays: shootDateKeys.length,
    hasShootDates: shootDateKeys.length > 0,
  }
}
