/*
 * Checks that finalizing an order warns of lines that cost nothing, yet passes over those that are
 * mere text in the quote it came from.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addRecord, loadRecords } from '@/core/records'
import { customerQuotes } from '@/data/records/customerQuotes'
import { FinalizeOrder } from './OrderConfirmationsRoute'

it('names what an order gives away before it is confirmed, but no texts of its quote', async () => {
  await loadRecords(customerQuotes)
  const text = { id: 'text', description: 'See you on set', quantity: 1, unitPrice: 0 }
  // Only the quote marks this line as 'freetext'. The order's copy has no kind, so the shared id
  // 'text' has to link them.
  addRecord(customerQuotes, { id: 'q', lineItems: [{ ...text, kind: 'freetext' }] })
  const lineItems = [text, { id: 'crane', description: 'Crane', quantity: 1, unitPrice: 0 }]
  // sourceRefs leads from the order to quote 'q'. Both order lines cost 0, so only that link can
  // keep the text out of the notice.
  const order = { id: 'o', sourceRefs: [{ kind: 'quote', id: 'q' }], lineItems }
  render(<FinalizeOrder order={order} onClose={() => {}} />)
  expect(screen.getByText(/costs 0.00/).textContent).toBe('This costs 0.00: Crane')
})
