import { roundMoney } from '@common/money'
import { reportError } from '@/shared/services/logger'
import { buildCsv, csvBlob } from '@/shared/utils/io/buildCsv'
import { saveFile } from '@/shared/utils/io/saveFile'
import { amountOf } from './amounts'

interface CsvSection {
  title: string
  items: readonly { label: string; budget?: number; actual?: number }[]
}

const cents = (amount: number) => roundMoney(amount).toFixed(2)

export const budgetCsv = (sections: readonly CsvSection[]): string =>
  buildCsv(
    ['Category', 'Budget', 'Actual', 'Variance'],
    sections.flatMap(({ title, items }) => [
      [`--- ${title} ---`, '', '', ''],
      ...items.map(({ label, budget, actual }) => [
        label,
        cents(amountOf(budget)),
        cents(amountOf(actual)),
        cents(amountOf(budget) - amountOf(actual)),
      ]),
    ]),
  )

/** Whether the user has the file; they may also have changed their mind. */
export type CsvResult = 'saved' | 'cancelled' | 'failed'

export async function exportBudgetCsv({
  sections,
  projectName = 'Budget',
}: {
  sections: readonly CsvSection[]
  projectName?: string
}): Promise<CsvResult> {
  try {
    const name = projectName.replace(/[^A-Za-z0-9_-]/g, '_')
    const { status } = await saveFile(csvBlob(budgetCsv(sections)), `${name}_budget.csv`)
    return status === 'cancelled' ? 'cancelled' : 'saved'
  } catch (error) {
    reportError({ message: 'Budget CSV export failed', error, source: 'budgetCsvExport' })
    return 'failed'
  }
}
