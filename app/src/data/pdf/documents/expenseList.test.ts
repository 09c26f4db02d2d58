/*
 * Makes a real PDF of expenses in two currencies and checks its sums and a date in its text.
 */
import { expect, it } from 'vitest'
import { textOfPdf } from '../../../../test/pdfText'
import { pdfMaker } from '../pdfMaker'

it('adds up francs without a rate for themselves, and keeps dates in one line', async () => {
  const spent = (amount: number, currency: string, amountEur?: number) => ({
    date: '2026-09-21',
    vendor: 'Produktionsgesellschaft Nordfriesland',
    about: 'Taxi from the station to the harbour and back again, for all of the crew',
    status: 'Paid',
    amount,
    currency,
    amountEur,
  })
  // Euros add up to 10 + 5.50 = 15.50, with the first francs counted at their rate. The other two
  // have none and stay francs: 20 + 7 = 27.
  const expenses = [spent(10, 'EUR', 10), spent(5, 'CHF', 5.5), spent(20, 'CHF'), spent(7, 'CHF')]
  const data = { title: '2026', expenses }
  const createdAt = '2027-01-02T10:00:00Z'
  const [text] = await textOfPdf(
    await pdfMaker.makePdf({ kind: 'expenseList', locale: 'en', createdAt, data }),
  )
  expect(text).toContain('21 September 2026')
  expect(text).toMatch(/7\.00\sCHF\n15\.50\s€\n27\.00\sCHF/)
})
