import { roundMoney } from '@common/money'
import { reportError } from '@/shared/services/logger'
import { buildCsv, csvBlob, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import { saveFile } from '@/shared/utils/io/saveFile'
import { amountOf } from './amounts'

interface CsvSection {
  title: string
  items: readonly { label: string; budget?: number; actual?: number }[]
}

const cents = (amount: number) => roundMoney(amount).toFixed(2)

export function budgetCsv(sections: readonly CsvSection[], locale?: string): string {
  const { separator, figure } = spreadsheetForm(locale)
  return buildCsv(
    ['Category', 'Budget', 'Actual', 'Variance'],
    sections.flatMap(({ title, items }) => [
      [`--- ${title} ---`, '', '', ''],
      ...items.map(({ label, budget, actual }) => [
        label,
        figure(cents(amountOf(budget))),
        figure(cents(amountOf(actual))),
        figure(cents(amountOf(budget) - amountOf(actual))),
      ]),
    ]),
    { separator },
  )
}

/** Whether the user has the file; they may also have changed their mind. */
export type CsvResult = 'saved' | 'cancelled' | 'failed'

export async function exportBudgetCsv({
  sections,
  projectName = 'Budget',
  locale,
}: {
  sections: readonly CsvSection[]
  projectName?: string
  locale?: string
}): Promise<CsvResult> {
  try {
    const name = projectName.replace(/[^A-Za-z0-9_-]/g, '_')
    const { status } = await saveFile(csvBlob(budgetCsv(sections, locale)), `${name}_budget.csv`)
    return status === 'cancelled' ? 'cancelled' : 'saved'
  } catch (error) {
    reportError({ message: 'Budget CSV export failed', error, source: 'budgetCsvExport' })
    return 'failed'
  }
}
