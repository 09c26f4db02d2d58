import { recordKinds } from '@/data/records'
import { isRecord } from '@/shared/utils/plain'

/** Ours reach about fifteen. Much deeper ones no database stores, and some readers run out of memory. */
const deepest = 200

/** Looks without recursion: what it looks for would end that. */
export function isTooDeep(value: unknown): boolean {
  let level: unknown[] = [value]
  for (let depth = 0; level.length; depth++) {
    if (depth > deepest) return true
    level = level.flatMap((entry) => {
      if (Array.isArray(entry)) return entry
      if (isRecord(entry)) return Object.values(entry)
      return []
    })
  }
  return false
}

/** A file without the entries that can't be used, and how many those are: they don't keep out the others. */
export function withoutUnsoundRecords<T extends object>(payload: T): { payload: T; leftOut: number } {
  let leftOut = 0
  const isSound = (value: unknown) => {
    const isKept = value !== null && !isTooDeep(value)
    if (!isKept) leftOut += 1
    return isKept
  }
  const fields = Object.entries(payload).flatMap(([key, value]) => {
    if (Array.isArray(value) && recordKinds.get(key)?.shape === 'list') return [[key, value.filter(isSound)]]
    return value === null || isSound(value) ? [[key, value]] : []
  })
  return { payload: Object.fromEntries(fields) as T, leftOut }
}
