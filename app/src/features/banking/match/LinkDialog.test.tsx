import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { addBankAccount, addLine, linkPayments } from '@/core/banking'
import { addRecord, getRecord, loadRecords } from '@/core/records'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { OpenFees } from '@/shared/components/dunning/OpenFees'
import { LinkDialog } from './LinkDialog'

it('links fees of a reminder that a customer sends after the invoice, and asks no more for them', async () => {
  const user = userEvent.setup()
  const kinds = [invoices, expenses, bankTransactions, bankTransactionLinks]
  await Promise.all(kinds.map((kind) => loadRecords(kind)))
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const pay = (bookingDate: string, amount: number) =>
    addLine({
      accountId,
      bookingDate,
      amount,
      currency: 'EUR',
      counterparty: 'Kranich',
      counterpartyIban: null,
      purposeText: null,
    })
  const { id } = addRecord(invoices, {
    status: 'overdue',
    invoiceNumber: 'RE-7',
    total: 100,
    customerSnapshot: { name: 'Kranich' },
    mahnungen: [{ id: 'letter', stage: 1, mahngebuehr: 5, verzugspauschale: 40 }],
  })
  const whole = await pay('2026-03-01', 100)
  linkPayments([{ transactionId: whole.id, entityType: 'invoice', entityId: id, allocatedAmount: 100 }])
  const fees = await pay('2026-04-20', 45)
  render(
    <>
      <OpenFees />
      <LinkDialog line={fees} rest={45} onClose={vi.fn()} />
    </>,
  )
  expect(await screen.findByText(/but not the 45.00/)).toBeVisible()
  await user.click(screen.getByRole('radio', { name: /Reminders/ }))
  await user.click(screen.getByRole('button', { name: /RE-7/ }))
  await user.click(screen.getByRole('button', { name: 'Link' }))
  await vi.waitFor(() => expect(screen.queryByText(/but not the/)).toBeNull())
  expect(getRecord(invoices, id)).toMatchObject({ status: 'paid', paidAmount: 100 })
})
