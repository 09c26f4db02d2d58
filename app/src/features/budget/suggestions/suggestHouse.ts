import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { chargeByTerms, chargeOfRow, costByTerms } from '@/data/analytics'
import { amountOf, type BudgetProvider, computeInsuranceCost, hasOwnInsurance, sumOf } from '@/data/budget'
import { listShootingDays } from '@/data/projects'
import type { Expense } from '@/data/records/expenses'
import { formatQuantity } from '@/shared/utils/quantity'
import type { Project } from '@/types'
import type { Suggestions } from './createSuggestions'
import { agreedElsewhere } from './foreignSums'
import { type RentedRow, rentedRowsOf } from './gearRows'
import type { BudgetRecords } from './records'

type Charge = ReturnType<typeof chargeByTerms>

const isConnection = ({ budgetKey }: BudgetProvider) => budgetKey.startsWith('shared_')

/** Whether a provider lends gear for money: a rental house, or a colleague. */
export const isRenting = (provider: BudgetProvider): boolean =>
  provider.budgetKey.startsWith('rental_') || isConnection(provider)

/** What the gear of one house or colleague costs, with what its insurance needs to know. */
export function suggestHouse(
  suggestions: Suggestions,
  project: Project,
  provider: BudgetProvider,
  records: BudgetRecords,
  bills: readonly Expense[],
) {
  const { t, suggest, suggestSpent, noteElsewhere, daysText } = suggestions
  const { budget = {}, billingSettings = {} } = project
  const { budgetKey, name } = provider
  const { costOf } = records
  suggestSpent(budgetKey, bills, {
    total: roundMoney(sumOf(bills.map(costOf))),
    from: bookedText(suggestions),
    items: bills.map((bill) => ({
      label: bill.receiptNumber || bill.description || name,
      value: costOf(bill),
    })),
  })

  const rentalDays = listShootingDays(project).length
  const rented = rentedRowsOf(project, budgetKey)
  noteElsewhere(budgetKey, agreedElsewhere(t, rented, rentalDays))
  const house = records.rentalHouses.find(({ id }) => budgetKey === `rental_${id}`)
  // What connections have agreed to counts for shooting days.
  const charge = isConnection(provider)
    ? { days: rentalDays, discount: 0 }
    : chargeByTerms(project, house?.custom_pricing_rules)
  const chargeOf = (row: RentedRow): Charge => {
    if (!isConnection(provider)) return chargeOfRow(project, row, charge)
    // A connection is asked for all of it at once, and for the same days, which the owner may have changed since.
    return row.days && row.days !== rentalDays ? { days: row.days, discount: 0 } : charge
  }
  const priced = rented
    .filter(({ rate }) => amountOf(rate) > 0)
    .map((row) => ({ ...row, charge: chargeOf(row) }))
  const items = priced.map((row) => ({
    label: row.charge === charge ? row.name : `${row.name} · ${daysText(row.charge.days)}`,
    value: roundMoney(costByTerms(row.rate, row.charge)),
  }))
  const total = roundMoney(sumOf(items.map(({ value }) => value)))
  const charges = groupBy(priced, (row) => `${row.charge.days} ${row.charge.discount}`)
  const from = [...charges.values()].map((rows) =>
    chargeText(suggestions, rows.length, rows[0]?.charge ?? charge),
  )
  suggest(budgetKey, 'plan', { total, from: from.join(', '), items })

  const insurance = billingSettings.lineInsurance?.[budgetKey] ?? {}
  const cost = amountOf(budget[budgetKey]) || total
  return {
    isHouse: !isConnection(provider),
    cost,
    isInsured: hasOwnInsurance(insurance),
    insurance: computeInsuranceCost(insurance, cost),
  }
}

export type RentedCost = ReturnType<typeof suggestHouse>

/** As in "3 day rates × 4 days, 10% off". */
function chargeText(
  { t, ratesText, daysText }: Suggestions,
  count: number,
  { days, discount }: Charge,
): string {
  const rates = ratesText(count)
  if (!discount) return `${rates} × ${daysText(days)}`
  return t('billing.from.discounted', '{rates} × {days}, {percent}% off', {
    rates,
    days: daysText(days),
    percent: formatQuantity(discount),
  })
}

export const bookedText = ({ t }: Suggestions): string =>
  t('billing.from.expenses', 'Linked expenses, also drafts')
