import { roundMoney } from '@common/money'
import { amountAt, amountOf, labourOf, sumOf, surchargeNames, timesheetDays } from '@/data/budget'
import type { Expense } from '@/data/records/expenses'
import type { Project } from '@/types'
import type { Suggestions } from './createSuggestions'
import { planCrew, totalOfItems } from './crewPlan'
import type { BudgetRecords } from './records'

/** What people cost: planned by their rates, spent by their hours and bills. */
export function suggestCrew(
  suggestions: Suggestions,
  project: Project,
  records: BudgetRecords,
  fees: readonly Expense[],
): void {
  const { t, tPlural, suggest, daysText, ratesText } = suggestions
  const { rates, sums, around, hasOwnLabour } = planCrew(project, records.agreedSums)
  const lumpSums =
    sums.length > 0 &&
    tPlural('billing.from.lumpSums', sums.length, { one: '{count} lump sum', other: '{count} lump sums' })
  suggest('crew', 'plan', {
    total: totalOfItems([...rates, ...sums]),
    from: [rates.length > 0 && ratesText(rates.length), lumpSums].filter(Boolean).join(', '),
    items: [...rates, ...sums],
  })
  suggest('prep', 'plan', {
    total: totalOfItems(around.rates),
    from: t('billing.from.prep', 'Day rates × {days}', { days: daysText(around.days) }),
    items: around.rates,
  })
  suggestPay(suggestions, project, records, { fees, hasOwnLabour })
}

/** What the crew was paid, with overtime and surcharges on lines of their own where the budget has them. */
function suggestPay(
  { t, suggest, suggestSpent, noteCrewWithout }: Suggestions,
  { id, budget = {}, billingActuals = {} }: Project,
  records: BudgetRecords,
  { fees, hasOwnLabour }: { fees: readonly Expense[]; hasOwnLabour: boolean },
): void {
  const { timesheetProjects, timeEntries, customAgreements, costOf } = records
  const { approved = { total: 0, days: [], elsewhere: [] } } = records
  // The work of people who plan with their own time costs nothing from outside.
  const labour = labourOf(
    records.isOwnWork || hasOwnLabour
      ? []
      : timesheetDays(id, timesheetProjects, timeEntries, customAgreements),
  )
  const handedIn = labourOf(approved.days)
  const feeTotal = sumOf(fees.map(costOf))
  const from = t('billing.from.timesheets', 'Timesheets')
  const isThere = (key: string) =>
    [budget, billingActuals].some((amounts) => amountAt(amounts, key) !== undefined)
  /** `inPay` is as much of it as the pay of the crew has. */
  const lineOf = (key: string, total: number, inPay = total) => ({ key, total: roundMoney(total), inPay })
  const lines = [
    lineOf('overtime', labour.overtime + handedIn.overtime, handedIn.overtime),
    ...surchargeNames
      .map((name) => lineOf(`surcharges.${name}`, labour.surcharges[name] + handedIn.surcharges[name]))
      .filter(({ key }) => isThere(key)),
  ]
  // What has no line of its own stays with the crew, or nobody would count it.
  const apart = lines.filter(({ key }) => isThere(key))
  const payWithout = (others: typeof lines) =>
    roundMoney(labour.work + approved.total + feeTotal - sumOf(others.map(({ inPay }) => inPay)))
  /** A figure of the crew that was entered before these lines had amounts holds them still. */
  const crewWithout = (line: (typeof lines)[number]) => {
    const all = [...new Set([...apart, line])]
    const open = all.filter(({ key }) => !amountOf(amountAt(billingActuals, key)))
    const pay = payWithout(all)
    const doubled = roundMoney(amountOf(billingActuals.crew) - pay)
    const isDoubled = doubled > 0 && doubled <= roundMoney(sumOf(open.map(({ inPay }) => inPay)))
    return isDoubled && open.includes(line) ? roundMoney(pay + Math.max(0, doubled - line.inPay)) : undefined
  }
  for (const line of lines) {
    const { key, total } = line
    if (apart.includes(line) || labour.overtime) suggest(key, 'actual', { total, from, items: [] })
    noteCrewWithout(key, crewWithout(line))
  }
  suggestSpent('crew', fees, { total: payWithout(apart), from, items: [] }, approved.elsewhere)
}
