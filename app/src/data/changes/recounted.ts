import type { RecordKind } from '../recordKind'

/**
 * A merged record in the shape in which every other device reads it, with the sums that follow from it: those of both
 * sides were right for their own lines alone.
 */
export function recounted<T extends object>(
  kind: RecordKind | undefined,
  merged: T,
  sides: readonly (object | undefined)[],
): T {
  // Two sides may each have begun the same category. Whoever only reads the result sees one.
  const read: T = kind?.read?.(merged) ?? merged
  return kind?.recount
    ? kind.recount(
        read,
        sides.filter((side) => side !== undefined),
      )
    : read
}
