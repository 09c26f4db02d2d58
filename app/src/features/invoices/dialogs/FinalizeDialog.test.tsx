import { act, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createInvoice } from '@/core/invoices'
import { endInitialLoads, expectSync } from '@/data/sync/listeners/initialLoads'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import type { InvoiceModel } from '../editor/useInvoiceModel'
import { FinalizeDialog } from './FinalizeDialog'

it('asks who writes the invoice as soon as it is known that nobody has said it elsewhere', async () => {
  const made = await createInvoice(null)
  if (!('invoice' in made)) throw new Error('No invoice was made')
  expectSync('mira')
  const model = { invoice: made.invoice, set: () => {}, setCustomer: () => {} } as unknown as InvoiceModel
  await act(async () =>
    render(
      <Suspense>
        <FinalizeDialog model={model} onFill={() => {}} onClose={() => {}} />
      </Suspense>,
      { wrapper: MemoryRouter },
    ),
  )
  expect(await screen.findByLabelText('Service from')).toBeVisible()
  expect(screen.queryByLabelText('Your name or that of your business')).toBeNull()
  act(() => {
    endInitialLoads('mira', true)
    updatePublicStatus()
  })
  expect(await screen.findByLabelText('Your name or that of your business')).toBeVisible()
})
