import { roundMoney } from '@common/money'
import { isInOwnCurrency } from '@/data/analytics'
import { isSameVendor } from '@/data/billing'
import { amountOf, computeSubRentalAutoSource, sumOf } from '@/data/budget'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
import type { Suggestions } from './createSuggestions'
import { boughtRowsOf } from './gearRows'
import type { BudgetRecords } from './records'

/** Own gear that others pay for, and gear that nobody supplies. */
export function suggestOwnAndBought(
  { tPlural, suggest }: Suggestions,
  project: Project,
  records: BudgetRecords,
): void {
  /** Own gear on an own job costs nobody anything, also where the client pays for it. */
  const isOnOwnJob = ({ contact_id, renter_name = '' }: RentalTransaction) =>
    !renter_name.trim() ||
    (!!contact_id && contact_id === project.productionContactId) ||
    isSameVendor(renter_name, project.client)
  const subRentals = computeSubRentalAutoSource({
    rentalTransactions: records.rentalTransactions.filter(
      (rental) => !isOnOwnJob(rental) && isInOwnCurrency(rental),
    ),
    projectId: project.id,
  })
  // The gear is one's own: a customer pays for it, and nobody spends money on it.
  suggest('subrental', 'plan', {
    total: subRentals.total,
    from: tPlural('billing.from.documents', subRentals.subItems.length, {
      one: '{count} document',
      other: '{count} documents',
    }),
    items: subRentals.subItems,
  })

  const prices = boughtRowsOf(project)
    .map(({ price }) => amountOf(price))
    .filter((price) => price > 0)
  suggest('purchase', 'plan', {
    total: roundMoney(sumOf(prices)),
    from: tPlural('billing.from.purchases', prices.length, {
      one: '{count} purchase price',
      other: '{count} purchase prices',
    }),
    items: [], // The fields for them stand above.
  })
}
