import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { patchProfile } from '@/core/companies'
import { loadRecords } from '@/core/records'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { SendQuoteDialog } from './SendQuoteDialog'

it('names what a quote gives away, such as gear whose price is in another currency', async () => {
  await loadRecords(customerQuotes)
  patchProfile({
    companyName: 'Rieke Falk',
    impressum: { street: 'Kai 1', postalCode: '20457', city: 'Hamburg' },
    financials: { steuernummer: '12/345/67890' },
  })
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
  const others = { onFill: vi.fn(), onChange: vi.fn(), onSend: vi.fn(), onClose: vi.fn() }
  render(<SendQuoteDialog quote={quote} isBusy={false} error={null} onPrice={onPrice} {...others} />, {
    wrapper: MemoryRouter,
  })
  expect(await screen.findByText('This costs 0.00: Tarn K6')).toBeVisible()
  await userEvent.click(screen.getByRole('button', { name: 'Fill in' }))
  expect(onPrice).toHaveBeenCalledWith('gear')
})
