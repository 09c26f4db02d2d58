/*
 * Puts seven sheets with three project names through sheetNameAmong and checks how much each name
 * needs to stand apart.
 */
import { expect, it } from 'vitest'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Translate } from '@/i18n'
import { sheetNameAmong } from './sheetName'

it('tells timesheets of one name apart by their roles, those of one role by their first day, else by their rate', () => {
  // No sheet has a created_at, so 'e' and 'g', alike up to the rate of 520, are ordered by id: 'g'
  // comes later and gets the (2).
  const sheets: TimesheetProject[] = [
    { id: 'a', name: 'Ufer', role: '1st AC', startDate: '2026-03-02' },
    { id: 'b', name: 'Ufer', role: '1st AC', startDate: '2027-03-01' },
    { id: 'c', name: 'Ufer', role: 'DIT', startDate: '2027-03-01' },
    { id: 'd', name: 'Hafen', role: 'DIT', startDate: '2027-03-01', rate: { amount: 480 } },
    { id: 'e', name: 'Hafen', role: 'DIT', startDate: '2027-03-01', rate: { amount: 520 } },
    { id: 'g', name: 'Hafen', role: 'DIT', startDate: '2027-03-01', rate: { amount: 520 } },
    { id: 'f', name: 'Volta', role: 'DIT', startDate: '2027-03-01' },
  ]
  const t = ((_: string, text: string) => text) as Translate
  // 'c' shows no date because no other 'Ufer' sheet shares its role.
  expect(sheets.map((sheet) => sheetNameAmong(sheets, sheet, t).replaceAll('\u00a0', ' '))).toEqual([
    'Ufer, 1st AC, 2.3.2026',
    'Ufer, 1st AC, 1.3.2027',
    'Ufer, DIT',
    'Hafen, DIT, 1.3.2027, 480.00 €',
    'Hafen, DIT, 1.3.2027, 520.00 €',
    'Hafen, DIT, 1.3.2027, 520.00 € (2)',
    'Volta',
  ])
})
