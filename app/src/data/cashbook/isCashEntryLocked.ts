import type { CashBookEntry } from '@/data/records/cashBookEntries'

/** Older entries have the second mark alone. */
export const isCashEntryLocked = ({
  immutableSince,
  festgeschrieben,
}: Pick<CashBookEntry, 'immutableSince' | 'festgeschrieben'>): boolean =>
  !!immutableSince || festgeschrieben === true
