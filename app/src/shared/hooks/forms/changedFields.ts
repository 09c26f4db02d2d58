import { isEqual } from '@/shared/utils/difference'
import { isGiven } from '@/shared/utils/plain'

/** An emptied field says the same as one that never had a text. */
export const isSameValue = (one: unknown, other: unknown): boolean =>
  (!isGiven(one) && !isGiven(other)) || isEqual(one, other)

/** The fields of `now` that say something else than before. */
export function changedFields<T extends object>(now: T, before: Partial<T>): Partial<T> {
  const names = new Set([...Object.keys(before), ...Object.keys(now)]) as Set<keyof T>
  const changes: Partial<T> = {}
  for (const name of names) {
    if (!isSameValue(now[name], before[name])) changes[name] = now[name]
  }
  return changes
}
