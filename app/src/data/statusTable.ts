/** Where a record may go from each status. */
export type StatusTable<Status extends string> = Readonly<Record<Status, readonly Status[]>>

/** Staying is no move, and what the table does not know goes nowhere. */
export const allowsStatus = <Status extends string>(
  table: StatusTable<Status>,
  from: unknown,
  to: unknown,
): boolean =>
  typeof from === 'string' &&
  Object.hasOwn(table, from) &&
  table[from as Status].some((status) => status === to)
