import { roundMoney } from '@common/money'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { getUserCurrency } from '@/shared/utils/currency'
import { mileageRateOf, readFigure } from '../rateRules'
import { settledExtras } from './settledDays'
import type { ExtraLine, PayLine } from './types'

export const currencyOf = ({ rate }: Pick<TimesheetProject, 'rate'>): string => rate?.currency || 'EUR'

/** Whether a timesheet pays what the user counts in: another currency can't be added up. */
export const isInOwnCurrency = (sheet: Pick<TimesheetProject, 'rate'>): boolean =>
  currencyOf(sheet) === getUserCurrency()

const extraKinds: readonly string[] = ['perDiem', 'mileage', 'gear', 'catering'] satisfies ExtraLine['kind'][]

export const isExtraLine = (line: PayLine | ExtraLine): line is ExtraLine => extraKinds.includes(line.kind)

/** Whether a line pays the day itself, whatever came on top of it. */
export const isPayOfDay = ({ kind }: Pick<PayLine | ExtraLine, 'kind'>): boolean =>
  ['dayRate', 'hours', 'travel', 'off', 'azv'].includes(kind)

/** What a day brings besides the pay for its work, and what is taken off for meals. */
export function extraLinesOf(entry: TimeEntry, project: TimesheetProject): readonly ExtraLine[] {
  const settled = settledExtras(entry, project)
  if (settled) return settled
  const { perDiem, mileageKm, cateringDeduction, gearUsage = [] } = entry
  const lines: ExtraLine[] = []
  const diem = readFigure(perDiem)
  if (diem) lines.push({ kind: 'perDiem', amount: roundMoney(diem) })
  const km = readFigure(mileageKm)
  if (km) {
    const price = mileageRateOf(project)
    lines.push({ kind: 'mileage', quantity: km, price, amount: roundMoney(km * price) })
  }
  for (const { dayRate, quantity: typed, currency, snapshotName } of gearUsage) {
    const price = readFigure(dayRate)
    // Another currency can't be added up; the day shows such gear all the same.
    if (!price || (currency && currency !== currencyOf(project))) continue
    const quantity = Math.max(1, Math.floor(readFigure(typed) ?? 1))
    lines.push({ kind: 'gear', name: snapshotName, quantity, price, amount: roundMoney(quantity * price) })
  }
  const catering = readFigure(cateringDeduction)
  if (catering) lines.push({ kind: 'catering', amount: -roundMoney(catering) })
  return lines
}

/** All that a computed day pays: its work with per diem, kilometres and gear, less catering. */
export const computeEntryEarnings = (
  entry: TimeEntry & { totalEarnings?: number },
  project: TimesheetProject,
): number =>
  roundMoney(extraLinesOf(entry, project).reduce((sum, { amount }) => sum + amount, entry.totalEarnings ?? 0))
