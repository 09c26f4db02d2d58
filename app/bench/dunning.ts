import { normalizeProfileFinancials } from '../src/data/companies'
import { countDunningDue, listOverdue } from '../src/data/dunning'
import { manyInvoices } from '../test/manyInvoices'
import { type Figure, median } from './support/serve'

/** Who is late among the invoices of ten years: after each payment the list and its count follow. */
export async function run(): Promise<Figure[]> {
  const financials = normalizeProfileFinancials({})
  const time = (work: typeof listOverdue | typeof countDunningDue) =>
    median(
      Array.from({ length: 9 }, () => {
        const invoices = manyInvoices(10_000)
        const start = performance.now()
        work(invoices, financials, '2027-02-01')
        return performance.now() - start
      }),
    )
  return [
    { name: 'who is late among 10,000 invoices', value: time(listOverdue), unit: 'ms', target: 50 },
    { name: 'their count in the navigation', value: time(countDunningDue), unit: 'ms', target: 50 },
  ]
}
