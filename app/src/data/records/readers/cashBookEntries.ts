import { isCashEntryLocked } from '@/data/cashbook/isCashEntryLocked'
import { withFields } from '@/shared/utils/shape'
import type { CashBookEntry } from '../cashBookEntries'

/** Leaves cash that was noted late on its day. Were it written back, two versions would go on correcting each other. */
export default (stored: CashBookEntry): CashBookEntry =>
  stored.openDay && !isCashEntryLocked(stored) ? withFields(stored, { entryDate: stored.openDay }) : stored
