/*
 * Builds the paper for one cash register over a period: its balances and totals as facts, a table
 * of the bookings, and a second table of the counts if there are any. The data passes through
 * cashLedger as a whole first, and only then is the period cut out, so that the row just before
 * the period can supply the opening balance. The facts and the table's sum row draw on the same
 * rows and the same opening value, and therefore agree.
 */
import { germanCashTypes } from '@common/accounting/germanCashTypes'
import { roundMoney } from '@common/money'
import { type CashPeriod, cashLedger, isInPeriod } from '@/data/cashbook'
import { type CashBookEntry, isCashEntryLocked } from '@/data/records/cashBookEntries'
import type { CashCount } from '@/data/records/cashCounts'
import type { CashRegister } from '@/data/records/cashRegisters'
import { dayOrMoment } from '@/shared/utils/dayOrMoment'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { formatSum } from '@/shared/utils/readAmount'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'

/**
 * The entries need not be cut to the period, as build does that itself. They should reach back
 * before it, because the opening balance is read from an earlier row. An empty from or to leaves
 * that end open.
 */
export interface CashSheetData extends CashPeriod {
  register: CashRegister
  entries: readonly CashBookEntry[]
  counts: readonly CashCount[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    cashSheet: CashSheetData
  }
}

/**
 * Spread into the column definitions. The const assertion keeps 'right' a literal type, where a
 * plain object would widen it to string.
 */
const number = { width: 'auto', align: 'right' } as const

/** The Kassenblatt: a till from one balance to the next, as the tax office wants to see it. */
const cashSheet: PdfDocument<CashSheetData> = {
  build: ({ register, entries, counts, from, to }, paper) => {
    const { t, locale } = paper
    const money = (amount: number) => formatSum(amount, locale)
    const day = (text: string) => formatPdfDate(text, locale)
    const ledger = cashLedger(register, entries)
    const rows = ledger.filter(isInPeriod({ from, to }))
    // Takes the last row in ledger order that is dated before the period, so the ledger has to run
    // by date. For a period from 2026-03-01 and rows of 27 February, 28 February and 2 March, it
    // is the one of 28 February. Dates are compared as text, which works for year-month-day.
    const before = from ? ledger.findLast(({ entryDate }) => entryDate < from) : undefined
    // A running balance of 0 counts as a balance; only a missing earlier row leads back to the
    // register's own opening balance.
    const opening = before?.runningBalance ?? register.openingBalance
    // Amounts are picked by direction, not by sign: rows of 50 in, 20 out and 30 in give 80 for
    // 'in' and 20 for 'out'. Rounding the finished sum removes what floating-point addition leaves
    // behind.
    const sumOf = (direction: 'in' | 'out') =>
      roundMoney(rows.reduce((sum, row) => (row.direction === direction ? sum + row.amountGross : sum), 0))
    // A count has no entryDate, so its countDate is handed over under that name to apply the same
    // period test as for the entries. The sort works on a copy and leaves the given counts as they
    // are.
    const counted = counts
      .filter(({ countDate }) => isInPeriod({ from, to })({ entryDate: countDate }))
      .toSorted((one, other) => (one.countDate < other.countDate ? -1 : 1))
    // An open end leaves its side of the dash empty. The line is printed only if at least one end
    // is set.
    const period = [from, to].map((end) => (end ? day(end) : '')).join(' – ')
    const fact = (label: string, amount: number) => ({ label, values: [`${money(amount)} €`] })
    return paperDocument(paper, {
      kind: t('kassenbuch.sheet.kind', 'Cash sheet'),
      title: register.name,
      content: [
        ...(from || to ? [{ text: period, margin: [0, 0, 0, 8] as [number, number, number, number] }] : []),
        ...paperFacts(paper, [
          fact(t('kassenbuch.sheet.opening', 'Opening balance'), opening),
          fact(t('kassenbuch.sheet.in', 'Money in'), sumOf('in')),
          fact(t('kassenbuch.sheet.out', 'Money out'), sumOf('out')),
          fact(t('kassenbuch.sheet.closing', 'Closing balance'), rows.at(-1)?.runningBalance ?? opening),
        ]),
        paperTable(
          paper,
          [
            { title: t('kassenbuch.field.number', 'No.'), ...number },
            { title: t('kassenbuch.field.date', 'Date'), width: 'auto' },
            { title: t('kassenbuch.field.description', 'What for') },
            { title: t('kassenbuch.field.vat', 'VAT'), ...number },
            { title: t('kassenbuch.sheet.in', 'Money in'), ...number },
            { title: t('kassenbuch.sheet.out', 'Money out'), ...number },
            { title: t('kassenbuch.balance', 'In the till'), ...number },
            { title: t('kassenbuch.locked', 'Locked'), width: 'auto' },
          ],
          rows.map((row) => [
            row.belegNr,
            day(row.entryDate),
            // Reflections name their kind and who it was already.
            [germanCashTypes[row.type], row.description, row.counterparty]
              .filter((text) => text === row.description || (text && !row.description.includes(text)))
              .join(', '),
            row.vatRate === null ? '' : `${row.vatRate}\u00a0%`,
            row.direction === 'in' ? money(row.amountGross) : '',
            row.direction === 'out' ? money(row.amountGross) : '',
            money(row.runningBalance),
            isCashEntryLocked(row) ? day(dayOrMoment(row.immutableSince ?? row.updatedAt)) : '',
          ]),
          [
            [
              '',
              '',
              '',
              '',
              money(sumOf('in')),
              money(sumOf('out')),
              money(rows.at(-1)?.runningBalance ?? opening),
              '',
            ],
          ],
        ),
        ...(counted.length
          ? [
              paperTable(
                paper,
                [
                  { title: t('kassenbuch.count.day', 'Counted on'), width: 'auto' },
                  { title: t('kassenbuch.count.note', 'Note') },
                  { title: t('kassenbuch.count.counted', 'Counted'), ...number },
                  { title: t('kassenbuch.count.computed', 'In the book'), ...number },
                  { title: t('kassenbuch.count.difference', 'Difference'), ...number },
                ],
                counted.map((count) => [
                  day(count.countDate),
                  count.note ?? '',
                  money(count.countedTotal),
                  money(count.computedTotal),
                  money(count.difference),
                ]),
              ),
            ]
          : []),
      ],
    })
  },
}
export default cashSheet
