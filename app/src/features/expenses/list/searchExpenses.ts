import { expenseText } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import type { ReceiptText } from '@/data/records/receiptTexts'
import { type ListSearch, normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'

/** As words that somebody types are compared: "Müller" and "muller" are one. Records never change, so each is written once. */
const normalized = new WeakMap<object, string>()

function normalize<T extends object>(record: T, textOf: (record: T) => string): string {
  const known = normalized.get(record)
  if (known !== undefined) return known
  const text = normalizeSearchText(textOf(record))
  normalized.set(record, text)
  return text
}

/** Finds expenses by all words on their receipts, as far as these are in memory. */
export function createExpenseSearch(receipts: readonly ReceiptText[] = []): ListSearch<Expense> {
  const receiptOf = new Map(receipts.map((receipt) => [receipt.id, receipt]))
  const has = (expense: Expense, word: string) => {
    if (normalize(expense, expenseText).includes(word)) return true
    const receipt = receiptOf.get(expense.id)
    return !!receipt && normalize(receipt, ({ text }) => text).includes(word)
  }
  let last: { entries: readonly Expense[]; words: readonly string[]; found: readonly Expense[] } | null = null

  /** Whoever types on is searched for only among what was found so far. */
  function search(entries: readonly Expense[], query: string): readonly Expense[] {
    const words = tokenizeSearchQuery(query)
    const goesOn =
      last?.entries === entries && last.words.every((word) => words.some((longer) => longer.includes(word)))
    const among = goesOn && last ? last.found : entries
    const found = among.filter((expense) => words.every((word) => has(expense, word)))
    last = { entries, words, found }
    return found
  }
  return Object.assign(search, {
    prepare(entries: readonly Expense[]) {
      for (const expense of entries) has(expense, '\n') // which is in no text: all of them are prepared
    },
  })
}
