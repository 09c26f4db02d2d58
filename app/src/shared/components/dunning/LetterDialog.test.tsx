import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { loadRecords } from '@/core/records'
import { type Invoice, invoices } from '@/data/records/invoices'
import { LetterDialog } from './LetterDialog'

vi.mock('../PaperPreview', () => ({ PaperPreview: () => null }))

const invoice = {
  id: 'late',
  status: 'sent',
  total: 1000,
  currency: 'EUR',
  dueDate: '2026-10-30',
  verzugStartDate: null,
  customerSnapshot: { name: 'Fjordlys', customerType: 'business' },
} as Invoice

it('keeps since when somebody is in default for another stage, and asks for no reason without interest', async () => {
  await loadRecords(invoices)
  render(<LetterDialog invoice={invoice} open={1000} stage={1} onClose={() => {}} />, {
    wrapper: MemoryRouter,
  })
  const day = () => screen.getByLabelText('In default since')
  const changeDay = async () => {
    await userEvent.clear(day())
    await userEvent.type(day(), '15.11.2026{Tab}')
  }
  await changeDay()
  const reason = 'Why not the day after it was due'
  await userEvent.type(screen.getByLabelText(reason), 'Came late')
  await userEvent.click(screen.getByRole('combobox', { name: 'Stage' }))
  await userEvent.click(screen.getByRole('option', { name: '2. Mahnung' }))
  expect(screen.getByLabelText(reason)).toHaveValue('Came late')

  await userEvent.clear(screen.getByLabelText(reason))
  const interest = screen.getByRole('switch', { name: 'Default interest' })
  await userEvent.click(interest)
  await userEvent.click(interest)
  expect(screen.queryByLabelText(reason)).toBeNull()
})
