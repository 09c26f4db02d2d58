/** Where an entry may come from. */
export const journalSources = [
  'manual',
  'invoice',
  'payment',
  'expense',
  'asset',
  'storno',
  'opening',
] as const
export type JournalSource = (typeof journalSources)[number]
