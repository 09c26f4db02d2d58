/*
 * Plays through the import of a file that holds two invoices. The first fills the open form, the
 * second waits behind a "Next invoice" button that must be there only while no form is open. The
 * records are loaded before the page is rendered.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { loadRecords } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { ToastProvider } from '@/shared/contexts/ToastContext'
import { facturae } from '../../../test/facturae'
import DunningRoute from './DunningRoute'

it('leads from one invoice of a file to the next', async () => {
  await loadRecords(invoices)
  render(
    <MemoryRouter>
      <ToastProvider>
        <DunningRoute />
      </ToastProvider>
    </MemoryRouter>,
  )
  // The label can occur more than once, as the empty list offers the same action as the head of
  // the page; the first one will do.
  await userEvent.click(screen.getAllByRole('button', { name: 'Add external invoice' })[0] as HTMLElement)
  const input = document.querySelector('input[type=file]') as HTMLInputElement
  await userEvent.upload(input, new File([facturae({ invoices: [[100], [200]] })], 'month.xsig'))
  await screen.findByDisplayValue('A-7')
  await userEvent.type(screen.getByLabelText('Name or company'), 'Fjordlys')
  await userEvent.click(screen.getByRole('radio', { name: 'Business' }))
  await userEvent.click(screen.getByRole('button', { name: 'Add invoice' }))
  await screen.findByRole('button', { name: 'Next invoice' })
  // Pressed over another form, it would take the place of what is typed there.
  await userEvent.click(screen.getByRole('button', { name: 'Edit' }))
  // The waiting invoice is only hidden: it has to come back once this form is cancelled.
  expect(screen.queryByRole('button', { name: 'Next invoice' })).toBeNull()
  await userEvent.click(screen.getByRole('button', { name: 'Cancel' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Next invoice' }))
  expect(await screen.findByDisplayValue('A-8')).toBeVisible()
  await userEvent.click(screen.getByRole('button', { name: 'Cancel' }))
  // A-8 was the last one of the file, so cancelling its form leaves nothing to offer.
  expect(screen.queryByRole('button', { name: 'Next invoice' })).toBeNull()
})
