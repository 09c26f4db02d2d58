import type { ExpenseCategory } from '@/data/records/expenseCategories'

/** Screens go by the codes of categories, and some mean another account in the SKR04. */
const accounts: Readonly<Record<string, string>> = {
  '0440': '6220',
  '0670': '6260',
  '0675': '6264',
  '6320': '6310',
  '6410': '6420',
  '6663': '6674',
  '6673': '6674',
  '6820': '6130',
  '6822': '6640',
}

const otherCosts = '6300'

/** The account of the SKR04 on which journal and tax adviser find its expenses. */
export function accountOf(category: ExpenseCategory | undefined): string {
  const code = category?.code
  return (code && accounts[code]) || code || otherCosts
}
