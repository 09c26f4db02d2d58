import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { rememberColumns } from '@/core/banking'
import { getLoaded, getRecords } from '@/core/records'
import { bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactions } from '@/data/records/bankTransactions'
import { ImportDialog } from './ImportDialog'

const monthOf = (...rows: string[]) => new File([['Date,Payee,Amount', ...rows].join('\n')], 'month.csv')

it('brings the months of a bank that names no account into one, and lets its columns be said anew', async () => {
  const user = userEvent.setup()
  const columns = { bookingDate: 'Date', counterparty: 'Payee', amount: 'Amount' }
  rememberColumns(['Date', 'Payee', 'Amount'], { ...columns, dateOrder: 'day' })
  const coffee = '05/01/2026,Galley,-3.50'
  const files = [monthOf(coffee, '05/04/2026,Kranich,900.00'), monthOf('04/03/2026,Lens shop,-80.00', coffee)]
  render(<ImportDialog files={files} onBusy={vi.fn()} onClose={vi.fn()} />)
  await user.click(await screen.findByRole('button', { name: 'Change columns' }))
  await user.click(screen.getByLabelText(/^Which day is/))
  await user.click(await screen.findByRole('option', { name: /May|Apr/ }))
  await user.click(screen.getByRole('button', { name: 'Next' }))
  await user.click(await screen.findByRole('button', { name: 'Import 3 payments' }))
  await vi.waitFor(() => expect(getLoaded(bankTransactions)).toHaveLength(3))
  expect(getRecords(bankAccounts)).toHaveLength(1)
  const days = getLoaded(bankTransactions).map(({ bookingDate }) => bookingDate)
  expect(days.toSorted()).toEqual(['2026-04-03', '2026-05-01', '2026-05-04'])
})
