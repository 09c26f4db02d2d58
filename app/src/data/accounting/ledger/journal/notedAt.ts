/** When auditors read that an entry was made: with the record that it follows from, but never before its own day. */
export const notedAt = (recorded: string | null | undefined, day: string): string =>
  recorded && recorded.slice(0, 10) >= day ? recorded : `${day}T00:00:00.000Z`
