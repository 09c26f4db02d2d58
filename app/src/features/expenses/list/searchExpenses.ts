import { expenseText } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { type ListSearch, normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'

const texts = new WeakMap<Expense, string>()

/** As words that somebody types are compared: "Müller" and "muller" are one. Records never change, so each is written once. */
function textOf(expense: Expense): string {
  const known = texts.get(expense)
  if (known !== undefined) return known
  const text = normalizeSearchText(expenseText(expense))
  texts.set(expense, text)
  return text
}

let last: { entries: readonly Expense[]; words: readonly string[]; found: readonly Expense[] } | null = null

/** By all words on the receipt. Whoever types on is searched for only among what was found so far. */
function search(entries: readonly Expense[], query: string): readonly Expense[] {
  const words = tokenizeSearchQuery(query)
  const goesOn =
    last?.entries === entries && last.words.every((word) => words.some((longer) => longer.includes(word)))
  const among = goesOn && last ? last.found : entries
  const found = among.filter((expense) => words.every((word) => textOf(expense).includes(word)))
  last = { entries, words, found }
  return found
}

export const searchExpenses: ListSearch<Expense> = Object.assign(search, {
  prepare: (entries: readonly Expense[]) => entries.forEach(textOf),
})
