/*
 * Prints expenses as one table with a sum row for each currency. Each expense is first turned into
 * euros where its euro amount is known, and both the rows and the sums are made from that result,
 * so the column adds up to what stands below it.
 */
import { formatCurrency } from '@/shared/utils/currency'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { paperDocument, paperTable, sumsByCurrency } from '../paper'
import type { PdfDocument } from '../pdfDocument'

export interface ExpenseListData {
  title: string
  expenses: {
    /** "YYYY-MM-DD" */
    date: string
    vendor: string
    /** What the expense was for, and on which project. */
    about: string
    status: string
    amount: number
    currency: string
    /** Missing where nobody has given the rate. */
    amountEur: number | undefined
  }[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    expenseList: ExpenseListData
  }
}

/** What was spent, in one table. */
const expenseList: PdfDocument<ExpenseListData> = {
  build: ({ title, expenses }, paper) => {
    const { t, locale } = paper
    // An expense of 5 CHF with an amountEur of 5.50 is shown and summed as 5.50 EUR; without one
    // it stays 5 CHF. The test is for undefined, so an amount of 0 euros counts as known.
    const counted = expenses.map((expense) =>
      expense.amountEur === undefined ? expense : { ...expense, amount: expense.amountEur, currency: 'EUR' },
    )
    // An empty date leaves its cell empty instead of being formatted. The four blank cells of a
    // sum row place the sum under the amounts.
    return paperDocument(paper, {
      kind: t('expenses.title', 'Expenses'),
      title,
      content: [
        paperTable(
          paper,
          [
            { title: t('expenses.field.date', 'Date'), width: 'auto' },
            { title: t('expenses.field.vendor', 'Vendor') },
            { title: t('expenses.field.description', 'What for') },
            { title: t('expenses.list.status', 'Status'), width: 'auto' },
            { title: t('expenses.pay.amount', 'Amount'), width: 'auto', align: 'right' },
          ],
          counted.map(({ date, vendor, about, status, amount, currency }) => [
            date && formatPdfDate(date, locale),
            vendor,
            about,
            status,
            formatCurrency(amount, currency, { locale }),
          ]),
          sumsByCurrency(counted, locale).map((sum) => ['', '', '', '', sum]),
        ),
      ],
    })
  },
}
export default expenseList
