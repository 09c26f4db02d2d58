import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { patchProfile } from '@/core/companies'
import { addRecord, getRecord, loadRecords } from '@/core/records'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { SendQuoteDialog } from './SendQuoteDialog'

const others = { isBusy: false, error: null, onFill: vi.fn(), onChange: vi.fn(), onClose: vi.fn() }

beforeEach(async () => {
  await loadRecords(customerQuotes)
  patchProfile({
    companyName: 'Rieke Falk',
    impressum: { street: 'Kai 1', postalCode: '20457', city: 'Hamburg' },
    financials: { steuernummer: '12/345/67890' },
  })
})

it('names what a quote gives away, such as gear whose price is in another currency', async () => {
  const line = { kind: 'regular', quantity: 3, taxRate: 19 } as const
  const quote: Quote = {
    id: 'q',
    customerSnapshot: { name: 'Nordlicht Film' },
    lineItems: [
      { ...line, id: 'crew', description: 'Gaffer', unitPrice: 500 },
      { ...line, id: 'gear', description: 'Tarn K6\nwith case' },
      { id: 'text', kind: 'freetext', description: 'See you on set' },
    ],
  }
  const onPrice = vi.fn()
  render(<SendQuoteDialog quote={quote} onPrice={onPrice} onSend={vi.fn()} {...others} />, {
    wrapper: MemoryRouter,
  })
  expect(await screen.findByText('This costs 0.00: Tarn K6')).toBeVisible()
  await userEvent.click(screen.getByRole('button', { name: 'Fill in' }))
  expect(onPrice).toHaveBeenCalledWith('gear')
})

it.each([
  ['the same days', '2999-03-02', ['waits']],
  ['the next job', '2999-03-09', []],
])(
  'ends the offer from which a quote was written by itself only where it is for %s',
  async (_, day, replaced) => {
    const offer: Omit<Quote, 'id'> = {
      customerSnapshot: { name: 'Nordlicht Film' },
      leistungsdatumStart: '2999-03-02',
      lineItems: [{ id: 'crew', kind: 'regular', description: 'Gaffer', quantity: 1, unitPrice: 500 }],
    }
    addRecord(customerQuotes, { ...offer, id: 'waits', quoteNumber: 'ANG-1', status: 'sent' })
    const quote = addRecord(customerQuotes, { ...offer, leistungsdatumStart: day })
    const onSend = vi.fn(async () => {})
    render(<SendQuoteDialog quote={quote} onPrice={vi.fn()} onSend={onSend} {...others} />, {
      wrapper: MemoryRouter,
    })
    expect(await screen.findByLabelText(/^Replace ANG-1/)).toBeVisible()
    await userEvent.click(screen.getByRole('button', { name: 'Mark as sent' }))
    expect(getRecord(customerQuotes, quote.id)?.replacesQuoteIds).toEqual(replaced)
  },
)
