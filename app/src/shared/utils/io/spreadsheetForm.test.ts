/*
 * Runs one amount, 10.05, through six CSV writers to check that each follows the number form of
 * the locale, then reads product tables back. Each writer is wrapped in a function of the locale
 * alone, so that one test body serves them all. The casts to `never` let records carry just the
 * fields a test needs.
 */
import { expect, it } from 'vitest'
import { expensesToCsv } from '@/data/billing'
import { budgetCsv } from '@/data/budget'
import { exportDevicesToCsv } from '@/data/devices'
import { readProductsCsv, writeInvoicesCsv, writeProductsCsv } from '@/data/invoices'
import { buildTimesheetCsv } from '@/data/time-tracking'
import { translate } from '@/i18n'

const product = { id: 'p', nameDe: 'Filter', defaultUnit: 'pcs', defaultUnitPrice: 10.05, defaultTaxRate: 19 }
const device = {
  id: 'd',
  name: 'Akku',
  attributes: [{ id: 'a', name: 'weight', displayName: 'Weight', type: 'number' as const, value: 10.05 }],
}
const tables: Record<string, (locale: string) => string> = {
  expenses: (locale) =>
    expensesToCsv([{ id: 'e', amountEur: 10.05 } as never], { categories: [], projects: [], locale }),
  invoices: (locale) => writeInvoicesCsv([{ id: 'i', total: 10.05 } as never], { locale }),
  budget: (locale) => budgetCsv([{ title: 'Gear', items: [{ label: 'Lens', budget: 10.05 }] }], locale),
  timesheet: (locale) =>
    buildTimesheetCsv([{ id: 't', date: '2026-02-02', netHours: 10.05 } as never], null, translate, locale),
  products: (locale) => writeProductsCsv([product as never], locale),
  devices: (locale) => exportDevicesToCsv([device as never], locale),
}

it.each(Object.keys(tables))('writes %s so that German spreadsheets can add them up', (name) => {
  const write = tables[name] as (locale: string) => string
  // The amount has to fill a whole cell: semicolons part the German cells, as the comma is taken
  // for decimals. `m` and `\r?` let the cell end any line.
  expect(write('de')).toMatch(/(^|;)10,05(;|\r?$)/m)
  expect(write('en')).toMatch(/(^|,)10\.05(,|\r?$)/m)
})

it('reads German products again', () => {
  expect(readProductsCsv(writeProductsCsv([product as never], 'de')).products).toMatchObject([
    { defaultUnitPrice: 10.05 },
  ])
})

it.each(['true', 'TRUE', 'WAHR'])(
  'leaves archived products archived that a spreadsheet has saved as “%s”',
  (text) => {
    // Swaps the first "true" in the table, as a spreadsheet would on saving; for "true" itself
    // nothing changes.
    const table = writeProductsCsv([{ ...product, archived: true } as never], 'de').replace('true', text)
    expect(readProductsCsv(table).products).toMatchObject([{ archived: true }])
  },
)
