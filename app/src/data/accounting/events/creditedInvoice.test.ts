/*
 * Plays random stories of one sale of 1,000 and compares what the books say with a plain tally.
 * Over six steps, play may pay, credit or settle a credit note, while received and credited keep
 * count beside the invoice functions. For each of 300 seeds the cash events must add up to
 * received, and the open amounts to what is left.
 */
import { roundMoney } from '@common/money'
import { afterEach, expect, it, vi } from 'vitest'
import { applyPayment, openAmountsOf, settleCreditNote } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { createRandom } from '../../../../test/createRandom'
import { readCashEvents } from '.'

afterEach(() => void vi.useRealTimers())

const paper = (id: string, total: number, more: Partial<Invoice> = {}): Invoice => ({
  id,
  total,
  subtotal: total,
  status: 'sent',
  invoiceDate: '2026-01-01',
  lineItems: [{ id: 'line', quantity: 1, unitPrice: total, taxRate: 0 }],
  ...more,
})

/** A customer pays 1,000 in parts, while some of it is credited and paid back, in any order and partly on the same day. */
function play(seed: number) {
  const below = createRandom(seed)
  let sale = paper('sale', 1000)
  let notes: Invoice[] = []
  let received = 0
  let credited = 0
  const steps: string[] = []
  // Whole hundreds from 100 up to the given limit, so no cents come in: with 300 owed it is 100,
  // 200 or 300.
  const hundreds = (most: number) => 100 * (1 + below(Math.floor(most / 100)))
  for (let hour = 0, day = 2; hour < 6; hour++, day += below(2)) {
    const paidAt = `2026-01-0${day}`
    // The faked hour moves on with each step, while paidAt holds only the day: two steps on one
    // day still differ in finalizedAt.
    vi.setSystemTime(`${paidAt}T${10 + hour}:00:00.000Z`)
    const all = [sale, ...notes]
    const open = openAmountsOf(all)
    const owed = open.get('sale') ?? 0
    const waiting = notes.find(({ creditSettlement }) => !creditSettlement)
    const step = below(3)
    if (step === 0 && owed > 0) {
      const amount = hundreds(owed)
      sale = applyPayment(sale, { amount, paidAt, paymentMethod: 'bank_transfer' }, all)
      received += amount
      steps.push(`pays ${amount}`)
    } else if (step === 1 && credited < 1000) {
      const sum = hundreds(1000 - credited)
      const ofSale = { isCreditNote: true, creditsInvoiceId: 'sale', invoiceDate: paidAt }
      notes = [...notes, paper(`note ${hour}`, 0 - sum, { ...ofSale, finalizedAt: new Date().toISOString() })]
      credited += sum
      steps.push(`is credited ${sum}`)
    } else if (step === 2 && waiting) {
      // A credit note that still owes money stands below 0, so its reverse goes back to the
      // customer. Where it owes nothing, amount is 0 and the note is only offset.
      const amount = 0 - (open.get(waiting.id) ?? 0)
      const kind = amount > 0 ? 'refund' : 'offset'
      const settled = settleCreditNote(waiting, { kind, amount, settledAt: paidAt })
      notes = notes.map((note) => (note === waiting ? settled : note))
      received -= amount
      steps.push(`gets ${amount} back`)
    }
  }
  // Below 0 the customer has money to get: 600 paid and 700 credited leave -300.
  return { all: [sale, ...notes], received, left: 1000 - credited - received, steps }
}

it('has in the books what a customer paid, and asks or owes the rest, whatever is credited in between', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  for (let seed = 1; seed <= 300; seed++) {
    const { all, received, left, steps } = play(seed)
    const events = [...readCashEvents({ invoices: all, expenses: [], expenseCategories: [] })]
    const inBooks = roundMoney(events.reduce((sum, { net, vat }) => sum + net + vat, 0))
    const open = roundMoney([...openAmountsOf(all).values()].reduce((sum, amount) => sum + amount, 0))
    expect({ inBooks, open }, steps.join(', ')).toEqual({ inBooks: received, open: left })
  }
})
