import { expect, it } from 'vitest'
import type { Expense } from '@/data/records/expenses'
import { payablesAging, payablesByVendor, skontoTaken } from './payables'
import { applyManualPayment, buildManualPayment, statusAfterPayment, withdrawManualPayment } from './payments'

const bill = (fields: Partial<Expense>): Expense => ({
  id: 'bill',
  uid: 'me',
  isVendorBill: true,
  amountEur: 100,
  ...fields,
})

it.each([
  ['2026-03-31', 'current'],
  [undefined, 'current'],
  ['2026-03-30', 'd1_30'],
  ['2026-02-28', 'd31_60'],
  ['2026-01-29', 'd60plus'],
])('counts a bill due on %s as %s', (dueDate, part) => {
  const aging = payablesAging([bill({ dueDate }), bill({ paidAmount: 100 })], '2026-03-31')
  expect(aging).toMatchObject({ [part]: 100, total: 100 })
})

it('knows a vendor by contact or name in all spellings', () => {
  const contactNameById = new Map([['c', 'Kranich Verleih']])
  const bills = [
    bill({ vendorContactId: 'c', vendor: 'kranich' }),
    bill({ vendorContactId: 'c', vendor: 'Kranich V.', amountEur: 20.5 }),
    bill({ vendor: 'Strom Nord GmbH', amountEur: 200 }),
    bill({ vendor: 'strom nord', amountEur: 10 }),
  ]
  expect(payablesByVendor(bills, { contactNameById })).toMatchObject([
    { vendorLabel: 'Strom Nord GmbH', outstanding: 210, count: 2 },
    { vendorLabel: 'Kranich Verleih', outstanding: 120.5, count: 2 },
  ])
})

it('takes no more than is owed, and says what is wrong', () => {
  const pay = (amount: number, outstanding: number, date = '2026-03-31') =>
    buildManualPayment({ amount, date }, { outstanding })
  expect(pay(500, 120.5).amount).toBe(120.5)
  expect(() => pay(1, 0)).toThrow('nothingOutstanding')
  expect(() => pay(1, 1, '31.03.2026')).toThrow('dateInvalid')
  expect(() => pay(Number.NaN, 1)).toThrow('amountInvalid')
})

it('closes a bill with its last cent, and opens it again when a payment is taken back', () => {
  const final = bill({
    status: 'final',
    statusEvents: [{ id: '1', status: 'final', at: '2026-01-01' }],
  })
  const pay = (to: Expense, amount: number) => {
    const payment = { id: String(amount), amount, date: '2026-02-01' }
    const { manualPayments, targetStatus } = applyManualPayment(to, payment)
    return { ...to, manualPayments, status: targetStatus as Expense['status'] }
  }
  const part = pay(final, 99.99)
  expect(part.status).toBe('partially_paid')
  const whole = pay(part, 0.01)
  expect(whole.status).toBe('paid')
  expect(withdrawManualPayment(whole, '0.01').targetStatus).toBe('partially_paid')
  expect(withdrawManualPayment(part, '99.99')).toEqual({ manualPayments: [], targetStatus: 'final' })
})

it.each([
  ['2 %', 1190, 1166.2, 23.8],
  ['2.5 %, rounded by the supplier', 333.33, 325, 8.33],
  ['no usual share, so it is a part', 1190, 1180, 0],
  ['half of it', 1190, 595, 0],
  ['all of it', 1190, 1190, 0],
  ['too much', 1190, 1200, 0],
])('knows a payment that was less by its Skonto: %s', (_, open, paid, kept) =>
  expect(skontoTaken(open, paid)).toBe(kept),
)

it('reimburses what was approved for somebody else’s project', () => {
  const context = { total: 10, linkedProjectId: 'p', projectOwnerUid: 'you', userId: 'me' }
  expect(statusAfterPayment({ ...context, status: 'approved' }, 10)).toBe('reimbursed')
  expect(statusAfterPayment({ ...context, status: 'submitted' }, 10)).toBe('paid')
  expect(statusAfterPayment(undefined, 10)).toBe('unchanged')
})
