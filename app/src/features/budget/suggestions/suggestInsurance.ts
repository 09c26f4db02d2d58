import { roundMoney } from '@common/money'
import {
  buildInsuranceBudgetRows,
  ownedInsuranceCost,
  prorateOwnedGearPolicies,
  rentedInsuranceCost,
  sumOf,
} from '@/data/budget'
import { withPoliciesOfSets } from '@/data/insurance'
import { listShootingDays } from '@/data/projects'
import { formatQuantity } from '@/shared/utils/quantity'
import type { Project } from '@/types'
import type { Suggestions } from './createSuggestions'
import type { BudgetRecords } from './records'
import type { RentedCost } from './suggestHouse'

/** What it costs to insure own and rented gear for this job. */
export function suggestInsurance(
  { t, format, suggest }: Suggestions,
  project: Project,
  records: BudgetRecords,
  rentedCosts: readonly RentedCost[],
): void {
  const rentalDays = listShootingDays(project).length
  const policyProration = prorateOwnedGearPolicies({
    ownedGear: withPoliciesOfSets(project, records),
    categories: [...project.categories, ...project.temporaryGear],
    shootDays: rentalDays,
  })
  const rented = rentedInsuranceCost(
    project,
    rentedCosts.filter(({ isHouse }) => isHouse),
    records.insuranceRatePercent,
  )
  const rentedRow = rented && {
    label:
      rented.base === 'value'
        ? t('billing.from.rentedValue', 'Rented gear, {percent}% of its estimated value of {sum}', {
            percent: formatQuantity(rented.ratePercent),
            sum: format(rented.sum),
          })
        : t('billing.from.rentedCost', 'Rented gear, {percent}% of {sum} rental', {
            percent: formatQuantity(rented.ratePercent),
            sum: format(rented.sum),
          }),
    value: rented.amount,
  }
  const rows = buildInsuranceBudgetRows({
    policyProration,
    rentalDays,
    insuranceByProvider: {
      owned: {
        amount: ownedInsuranceCost(
          project,
          records.ownedGear,
          policyProration.coveredIds,
          records.insuranceRatePercent,
        ),
      },
      rental: { amount: roundMoney(sumOf(rentedCosts.map(({ insurance }) => insurance))) },
    },
    t,
  })
  const policies = rentedRow ? [...rows, rentedRow] : rows
  suggest('insurance', 'plan', {
    total: roundMoney(sumOf(policies.map(({ value }) => value))),
    from: policies.map(({ label }) => label).join(', '),
    items: policies.length > 1 ? policies : [], // A single one would say the same as the sum.
  })
}
