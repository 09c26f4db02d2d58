/*
 * Fills one shared map of budget lines with planned and spent amounts. Receipts are sorted first,
 * so that crew, houses, hotels and the remaining expenses draw on separate bills. The steps then
 * receive the same suggestions object, and the costs returned for the houses go into the insurance
 * step, which therefore has to follow them.
 */
import { roundMoney } from '@common/money'
import { type BudgetProvider, rollupTravelExpenses, sumOf } from '@/data/budget'
import type { Expense } from '@/data/records/expenses'
import type { Project } from '@/types'
import { createSuggestions, type LineSuggestions, type Suggestions, type Words } from './createSuggestions'
import type { BudgetRecords } from './records'
import { type SortedReceipts, sortReceipts } from './sortReceipts'
import { suggestCrew } from './suggestCrew'
import { bookedText, isRenting, suggestHouse } from './suggestHouse'
import { suggestInsurance } from './suggestInsurance'
import { suggestLogistics } from './suggestLogistics'
import { suggestOwnAndBought } from './suggestOwnAndBought'

/** Suggested amounts by the key of their line; lines without a source have none. */
export function suggestAmounts(
  words: Words,
  project: Project,
  providers: readonly BudgetProvider[],
  records: BudgetRecords,
): ReadonlyMap<string, LineSuggestions> {
  const suggestions = createSuggestions(words)
  const houses = providers.filter(isRenting)
  const receipts = sortReceipts(project, houses, records)
  suggestCrew(suggestions, project, records, receipts.fees)
  suggestLogistics(suggestions, project, records)
  suggestOwnAndBought(suggestions, project, records)
  const rentedCosts = houses.map((house) =>
    suggestHouse(suggestions, project, house, records, receipts.ofHouses.get(house.budgetKey) ?? []),
  )
  suggestInsurance(suggestions, project, records, rentedCosts)
  suggestExpenses(suggestions, project, records, receipts)
  return suggestions.lines
}

/** What was spent on hotels, trips and everything without a line of its own. */
function suggestExpenses(
  suggestions: Suggestions,
  { id: projectId }: Project,
  records: BudgetRecords,
  { nights, others }: SortedReceipts,
): void {
  const { t, suggestSpent } = suggestions
  const from = bookedText(suggestions)
  // A total of zero sets no actual amount, but nights billed in other money still leave their note
  // on the line.
  suggestSpent('hotel', nights, { total: roundMoney(sumOf(nights.map(records.costOf))), from, items: [] })
  // The expenses have to come after the spread: they replace the full list in the records, which
  // would count fees, house bills and nights a second time.
  const spent = rollupTravelExpenses({ projectId, ...records, expenses: others })
  // The totals come from the rollup; these bills only serve to find sums in other money, so those
  // of other projects and deleted ones must be out.
  const ofProject = others.filter(({ linkedProjectId, deleted }) => linkedProjectId === projectId && !deleted)
  const isTrip = ({ kind }: Expense) => kind === 'travel'
  suggestSpent('travel', ofProject.filter(isTrip), {
    total: spent.travel,
    from: spent.perDiemTotal ? t('billing.from.perDiems', 'Linked expenses and per diems') : from,
    items: [],
  })
  const otherBills = ofProject.filter((expense) => !isTrip(expense))
  suggestSpent('expenses', otherBills, { total: spent.expenses, from, items: [] })
}
