import { expect, it } from 'vitest'
import { fiscalYearOf } from '@/data/accounting/ledger'
import { inYearsOf, journalBatchesOf } from './datevExport'

const companyId = 'lumenhaus'

it.each([
  ['a company whose books begin in July', { start: '2026-07-01', end: '2027-06-30' }, ['0701', '0701'], 2027],
  ['the first, short year of a company', { start: '2026-09-15', end: '2026-12-31' }, ['0915', '0915'], 2026],
  ['the year after a short one', { start: '2026-09-15', end: '2026-12-31' }, ['0101'], 2027],
])('names to DATEV the business years of %s', (_, first, begins, year) => {
  const config = inYearsOf({ fiscalYears: [fiscalYearOf(companyId, first)], companyId }, year, {})
  const batches = journalBatchesOf(year, [], { name: '' }, config)
  expect(batches.map(({ batch }) => batch.csv.split(';')[12]?.slice(4))).toEqual(begins)
})
