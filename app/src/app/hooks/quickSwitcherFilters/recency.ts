import { dayMs } from '@common/wallTime'

/** The fields in which records say when they were changed last: the first one that is filled counts. */
const standard = ['updatedAt', 'updated_at', 'lastEdited'] as const

/** The same fields for kinds of records that have others, or another order. */
const fields = {
  project: ['lastEdited', 'updatedAt', 'updated_at'],
  ownedGear: ['updated_at', 'updatedAt'],
  rentalHouse: ['updated_at', 'updatedAt'],
  timeline: ['updated_at', 'updatedAt', 'start_date'],
  library: ['updated_at', 'updatedAt', 'lastUsed'],
  contact: ['updated_at', 'updatedAt'],
} as const

export type RecencyKind = keyof typeof fields

/** When a record was last changed, as it says itself. */
export function getRecencyTimestamp(kind: string, record: object | null | undefined): string | null {
  if (!record) return null
  const names = Object.hasOwn(fields, kind) ? fields[kind as RecencyKind] : standard
  const values = record as Record<string, unknown>
  return (names.map((name) => values[name]).find(Boolean) as string | undefined) ?? null
}

/** How many points a record gets that was changed just now. */
const most = 10

/** Lifts what was changed lately above what fits equally well, never above what fits better. */
export function recencyBonus(kind: RecencyKind, record: object, now = Date.now()): number {
  const days = (now - Date.parse(getRecencyTimestamp(kind, record) ?? '')) / dayMs
  return Number.isNaN(days) ? 0 : most / (1 + Math.max(0, days) / 30)
}
