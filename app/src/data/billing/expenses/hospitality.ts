import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import type { Translate } from '@/i18n'

/** Who was invited: partners of the business, or its own staff. */
export type HospitalityBranch = 'geschaeftlich' | 'betrieblich'

/** From this total on, in euros, the restaurant has to write more on its bill. */
export const BEWIRTUNG_250_EUR_THRESHOLD = 250

export function isBewirtungCategory(
  categoryId: string | null | undefined,
  categories: readonly ExpenseCategory[],
): HospitalityBranch | undefined {
  const code = categoryId && categories.find(({ id }) => id === categoryId)?.code
  if (code === '6822') return 'geschaeftlich'
  if (code === '6820') return 'betrieblich'
  return undefined
}

const generic = [
  'geschäftsessen',
  'geschaeftsessen',
  'business meeting',
  'mittagessen',
  'abendessen',
  'essen',
  'lunch',
  'dinner',
  'meeting',
  'besprechung',
  'kaffee',
  'kunden essen',
  'team essen',
  'business dinner',
  'business lunch',
]
const shortestOccasion = 8

/** The tax office wants to know what was talked about, not that people ate. */
export function isGenericOccasion(text: string): boolean {
  const occasion = text.toLowerCase().trim()
  return occasion.length < shortestOccasion || generic.includes(occasion)
}

/** What a receipt of hospitality lacks. It can be saved all the same. */
export function getBewirtungComplianceWarnings(
  expense: Expense,
  categories: readonly ExpenseCategory[],
  t: Translate,
): { key: string; message: string }[] {
  const branch = isBewirtungCategory(expense.categoryId, categories)
  if (!branch) return []
  const { occasion = '', attendees = '', place = '', isSigned } = expense.bewirtung ?? {}
  const gaps: [key: string, isOpen: boolean, message: string][] = [
    ['type', !(expense.bewirtung?.branch ?? branch), t('expenses.hospitality.noBranch', 'Who was invited?')],
    ['anlass', !occasion.trim(), t('expenses.hospitality.noOccasion', 'The occasion is missing.')],
    [
      'anlass-generic',
      !!occasion.trim() && isGenericOccasion(occasion),
      t('expenses.hospitality.generic', 'Say what it was about, such as “Prep of the harbor night”.'),
    ],
    [
      'teilnehmer',
      !attendees.trim(),
      t('expenses.hospitality.noNames', 'Name everyone at the table, you too.'),
    ],
    [
      'ort',
      !place.trim() && !expense.vendor?.trim(),
      t('expenses.hospitality.noPlace', 'The place is missing.'),
    ],
    ['signed', !isSigned, t('expenses.hospitality.notSigned', 'Not signed yet.')],
    [
      'over-250-eur',
      (expense.amountEur ?? 0) > BEWIRTUNG_250_EUR_THRESHOLD,
      t(
        'expenses.hospitality.over250',
        'Above 250 € the restaurant has to print each dish, its tax number and your name.',
      ),
    ],
  ]
  return gaps.filter(([, isOpen]) => isOpen).map(([key, , message]) => ({ key, message }))
}
