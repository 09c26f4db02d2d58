import { formatCurrency } from '@/shared/utils/currency'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { paperDocument, paperTable } from '../paper'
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
    const euros = (amount: number) => formatCurrency(amount, 'EUR', { locale })
    const sum = expenses.reduce((total, { amountEur = 0 }) => total + amountEur, 0)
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
          expenses.map(({ date, vendor, about, status, amount, currency, amountEur }) => [
            date && formatPdfDate(date, locale).replaceAll(' ', '\u00a0'), // one line each
            vendor,
            about,
            status,
            amountEur === undefined ? formatCurrency(amount, currency, { locale }) : euros(amountEur),
          ]),
          [['', '', '', '', euros(sum)]],
        ),
      ],
    })
  },
}
export default expenseList
