import { doubledBeginnings, fiscalYearAt } from '@/data/accounting/ledger'
import type { Changes } from '@/data/changes'
import { type FiscalYear, fiscalYears } from '@/data/records/fiscalYears'
import { journalEntries } from '@/data/records/journalEntries'
import { belongsToActive } from '../companies/scopeNow'
import { getLoaded, getRecords, inOneStep, removeRecord, updateRecord } from '../records'
import { keepFiscalYear } from './editJournal'

const overlap = (one: FiscalYear, other: FiscalYear) => one.start <= other.end && other.start <= one.end

/** Lets the books begin with one year alone. What else was booked in the others stays, on its days. */
export function keepBeginning(kept: FiscalYear, companyId: string, description: string): Changes {
  const own = getRecords(fiscalYears).filter(belongsToActive)
  const others = doubledBeginnings(own).filter(({ id, closedAt }) => id !== kept.id && !closedAt)
  return inOneStep(
    () => {
      for (const other of others) {
        const entries = getLoaded(journalEntries).filter(({ fiscalYearId }) => fiscalYearId === other.id)
        const openings = new Set(entries.flatMap(({ id, source }) => (source.type === 'opening' ? id : [])))
        const isOpening = ({ id, stornoOf }: (typeof entries)[number]) => openings.has(stornoOf ?? id)
        for (const { id } of entries.filter(isOpening)) removeRecord(journalEntries, id)
        const booked = entries.filter((entry) => !isOpening(entry))
        if (booked.length && !overlap(other, kept)) {
          updateRecord(fiscalYears, other.id, { transition: undefined })
          continue
        }
        removeRecord(fiscalYears, other.id)
        for (const { id, date } of booked) {
          const years = getRecords(fiscalYears).filter(belongsToActive)
          const year = keepFiscalYear(fiscalYearAt(date, years, companyId))
          updateRecord(journalEntries, id, { fiscalYearId: year.id })
        }
      }
    },
    { description },
  )
}
