import type { RecordKind } from '../recordKind'

/** A merged record with the sums that follow from it: those of both sides were right for their own lines alone. */
export const recounted = <T extends object>(
  kind: RecordKind | undefined,
  merged: T,
  sides: readonly (object | undefined)[],
): T =>
  kind?.recount
    ? kind.recount(
        merged,
        sides.filter((side) => side !== undefined),
      )
    : merged
