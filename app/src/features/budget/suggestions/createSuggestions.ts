import type { SubItem } from '@/data/budget'
import type { Expense } from '@/data/records/expenses'
import type { Translate, TranslatePlural } from '@/i18n'
import { formatQuantity } from '@/shared/utils/quantity'
import { type ForeignSum, foreignSumsOf, spentElsewhere } from './foreignSums'

/** An amount that follows from what the project holds already, and where it comes from. */
export interface Suggestion {
  total: number
  from: string
  items: readonly SubItem[]
}

export interface LineSuggestions {
  plan?: Suggestion
  actual?: Suggestion
  /** What was agreed or spent in other money, which the budget can't add up, in words. */
  elsewhere?: string
  /** What the crew has cost without this line, where their figure was entered with it. */
  crewWithout?: number
}

export interface Words {
  t: Translate
  tPlural: TranslatePlural
  /** Writes an amount in the budget's money. */
  format: (amount: number) => string
}

export type Suggestions = ReturnType<typeof createSuggestions>

/** Collects what each line of a budget could say. */
export function createSuggestions(words: Words) {
  const { t, tPlural } = words
  const lines = new Map<string, LineSuggestions>()
  const suggest = (key: string, kind: 'plan' | 'actual', suggestion: Suggestion) => {
    if (suggestion.total > 0) lines.set(key, { ...lines.get(key), [kind]: suggestion })
  }
  const noteElsewhere = (key: string, text: string) => {
    const line = lines.get(key)
    if (text) lines.set(key, { ...line, elsewhere: line?.elsewhere ? `${line.elsewhere}, ${text}` : text })
  }
  return {
    ...words,
    lines: lines as ReadonlyMap<string, LineSuggestions>,
    suggest,
    noteElsewhere,
    /** What receipts say was spent. `otherSums` came in other money, and from elsewhere. */
    suggestSpent(
      key: string,
      bills: readonly Expense[],
      suggestion: Suggestion,
      otherSums: readonly ForeignSum[] = [],
    ) {
      const elsewhere = spentElsewhere(t, [...otherSums, ...foreignSumsOf(bills)])
      const from = elsewhere ? `${suggestion.from}, ${elsewhere}` : suggestion.from
      suggest(key, 'actual', { ...suggestion, from })
      noteElsewhere(key, elsewhere)
    },
    noteCrewWithout(key: string, crewWithout: number | undefined) {
      lines.set(key, { ...lines.get(key), crewWithout })
    },
    daysText: (count: number): string =>
      tPlural(
        'billing.from.days',
        count,
        { one: '{count} day', other: '{count} days' },
        { count: formatQuantity(count) },
      ),
    ratesText: (count: number): string =>
      tPlural('billing.from.rates', count, { one: '{count} day rate', other: '{count} day rates' }),
  }
}
