import { beforeEach, expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { findKind } from '@/data/sync'
import { toastStore } from '@/shared/services/showToast'
import { announceLateEdit } from './announceLateEdit'

beforeEach(() => toastStore.setState([], true))

const receipt = {
  id: 'e',
  vendor: 'Hotel Polar',
  status: 'draft',
  amountOriginal: 50,
  currencyOriginal: 'EUR',
}
const linesOf = (unitPrice: number) => [{ id: 'l', quantity: 1, unitPrice }]
const invoice = {
  id: 'i',
  status: 'draft',
  invoiceNumber: null,
  total: 178.5,
  currency: 'EUR',
  lineItems: linesOf(150),
}
const issued = { ...invoice, status: 'finalized', invoiceNumber: '2026-014' }

it.each([
  [
    'an amount',
    'expenses',
    receipt,
    { amountOriginal: 85 },
    { status: 'final' },
    /Hotel Polar.*50.00.*Your 85.00/,
  ],
  ['a field', 'expenses', receipt, { vendor: 'Hotel Pol' }, { status: 'final' }, /Hotel Polar.*vendor/],
  ['a note, which goes on', 'expenses', receipt, { description: 'Two nights' }, { status: 'final' }, null],
  [
    'another total',
    'invoices',
    invoice,
    { ...issued, total: 261.8, lineItems: linesOf(220) },
    issued,
    /2026-014.*178.50.*Your 261.80/,
  ],
])('says what came too late, and what stands: %s', (_, type, common, edit, closing, told) => {
  const mine = { ...common, ...edit }
  const theirs = { ...common, ...closing }
  const { record, isLockedOut } = mergeVersions(findKind(type), { common, mine, theirs })
  const closed = isLockedOut ? record : undefined
  expect(announceLateEdit({ type, entityId: common.id, mine, theirs, common, closed }, 'now')).toBe(
    told !== null,
  )
  const messages = toastStore.getState().map(({ message }) => message)
  expect(messages).toEqual(told ? [expect.stringMatching(told)] : [])
})

it('finds nothing to tell where two devices have closed an invoice alike', () => {
  const closedAt = (minute: string) => ({
    ...issued,
    finalizedAt: `2026-03-02T10:${minute}:07.123Z`,
    paperHash: minute,
  })
  const versions = { common: invoice, mine: closedAt('05'), theirs: closedAt('04') }
  expect(mergeVersions(findKind('invoices'), versions)).toMatchObject({ refused: [], isLockedOut: false })
})
