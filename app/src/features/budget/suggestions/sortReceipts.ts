import { isSameVendor, sellsAs } from '@/data/billing'
import type { BudgetProvider } from '@/data/budget'
import type { Expense } from '@/data/records/expenses'
import type { Project } from '@/types'
import type { BudgetRecords } from './records'

/** Says what a bill without a category is for: "Hotel Deichblick", "Strandhotel", "Motel One". */
const hotelName = /(hotels?|motel|hostel|pension|gasthof|gasthaus|airbnb)(\s|$)/i

/** Which line of the budget each receipt of the project belongs to: none counts twice. */
export function sortReceipts(
  { id, crew = [], temporaryCrew = [], productionHub }: Project,
  houses: readonly BudgetProvider[],
  { expenses, isFrom, isHire, isHotel }: BudgetRecords,
) {
  const receipts = expenses.filter(
    (expense) => expense.linkedProjectId === id && !expense.deleted && expense.kind !== 'travel',
  )
  const people = [...crew, ...temporaryCrew].filter(({ ownLabour }) => !ownLabour)
  const hotels = productionHub?.hotels ?? []
  const isOfHouse = (bill: Expense) => houses.some(({ name }) => isSameVendor(bill.vendor, name))
  // "Ben Aalto Rental" may be a house of its own.
  const isPerson = (bill: Expense, name: string | undefined) =>
    isOfHouse(bill) ? isSameVendor(bill.vendor, name) : sellsAs(name, bill.vendor)
  // A camera assistant may also rent out lenses.
  const isForGear = (bill: Expense) => isHire?.(bill) && isOfHouse(bill)
  const isFee = (bill: Expense) =>
    !!bill.coveredWeeks?.length ||
    (people.some((one) => isPerson(bill, one.name) || isFrom?.(bill, one)) && !isForGear(bill))
  const isNight = (bill: Expense) =>
    isHotel?.(bill) ||
    (!bill.categoryId && hotelName.test(bill.vendor ?? '')) ||
    hotels.some(({ name }) => name && isSameVendor(bill.vendor, name))

  const fees = receipts.filter(isFee)
  const sorted = new Set(fees)
  const ofHouses = new Map<string, readonly Expense[]>()
  for (const { budgetKey, name } of houses) {
    const bills = receipts.filter((bill) => !sorted.has(bill) && isSameVendor(bill.vendor, name))
    for (const bill of bills) sorted.add(bill)
    ofHouses.set(budgetKey, bills)
  }
  const nights = receipts.filter((bill) => !sorted.has(bill) && isNight(bill))
  for (const bill of nights) sorted.add(bill)
  return {
    /** Receipts that stand for weeks of the crew, and bills of its people. */
    fees,
    /** Bills of rental houses, by the keys of their lines. */
    ofHouses,
    nights,
    /** All other expenses, also trips and those of other projects. */
    others: expenses.filter((expense) => !sorted.has(expense)),
  }
}

export type SortedReceipts = ReturnType<typeof sortReceipts>
