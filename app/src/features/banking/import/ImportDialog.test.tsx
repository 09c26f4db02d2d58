import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { addBankAccount, addLine, rememberColumns } from '@/core/banking'
import { addCompany, beginCompanies, patchProfile } from '@/core/companies'
import { addRecord, getLoaded, getRecord, getRecords } from '@/core/records'
import { bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactions } from '@/data/records/bankTransactions'
import { invoices } from '@/data/records/invoices'
import { ImportDialog } from './ImportDialog'

const monthOf = (...rows: string[]) => new File([['Date,Payee,Amount', ...rows].join('\n')], 'month.csv')

it('brings the months of a bank that names no account into one, and lets its columns be said anew', async () => {
  const user = userEvent.setup()
  patchProfile({ financials: { currency: 'USD' } })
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
  // Neither names a currency: it is that of the business.
  expect(getRecords(bankAccounts)).toMatchObject([{ currency: 'USD' }])
  expect(getLoaded(bankTransactions).every(({ currency }) => currency === 'USD')).toBe(true)
  const days = getLoaded(bankTransactions).map(({ bookingDate }) => bookingDate)
  expect(days.toSorted()).toEqual(['2026-04-03', '2026-05-01', '2026-05-04'])
})

const entry = (day: string, amount: string) =>
  `<Ntry><Amt Ccy="EUR">${amount}</Amt><CdtDbtInd>CRDT</CdtDbtInd><Sts><Cd>BOOK</Cd></Sts><BookgDt><Dt>${day}</Dt></BookgDt></Ntry>`
const opening = (amount: string) =>
  `<Bal><Tp><CdOrPrtry><Cd>OPBD</Cd></CdOrPrtry></Tp><Amt Ccy="EUR">${amount}</Amt><CdtDbtInd>CRDT</CdtDbtInd></Bal>`
const camtOf = (...parts: string[]) => {
  const account = '<Acct><Id><IBAN>DE89370400440532013000</IBAN></Id><Ccy>EUR</Ccy></Acct>'
  const statement = `<BkToCstmrStmt><Stmt>${account}${parts.join('')}</Stmt></BkToCstmrStmt>`
  const space = 'urn:iso:std:iso:20022:tech:xsd:camt.053.001.08'
  return new File([`<Document xmlns="${space}">${statement}</Document>`], 'month.xml')
}

it('knows the account of a table without an IBAN by its payments, and the next month by the IBAN', async () => {
  const user = userEvent.setup()
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const payment = {
    accountId,
    currency: 'EUR',
    counterparty: 'Kranich',
    counterpartyIban: null,
    purposeText: null,
  }
  await addLine({ ...payment, bookingDate: '2026-07-13', amount: 900 })
  await addLine({ ...payment, bookingDate: '2026-07-14', amount: 75 })
  const take = async (file: File, button: string) => {
    const { unmount } = render(<ImportDialog files={[file]} onBusy={vi.fn()} onClose={vi.fn()} />)
    await user.click(await screen.findByRole('button', { name: button }))
    return unmount
  }
  const july = [opening('81.00'), entry('2026-07-13', '900.00'), entry('2026-07-14', '75.00')]
  const close = await take(camtOf(...july), 'Set opening balance')
  await vi.waitFor(() => expect(getRecord(bankAccounts, accountId)?.openingBalance).toBe(81))
  close()
  await take(camtOf(opening('1056.00'), entry('2026-08-03', '40.00')), 'Import 1 payment')
  const linesOfAccount = () => getLoaded(bankTransactions).filter((line) => line.accountId === accountId)
  await vi.waitFor(() => expect(linesOfAccount()).toHaveLength(3))
})

it('books the statement of another company there, and pays its invoices', async () => {
  const user = userEvent.setup()
  await beginCompanies()
  const iban = 'DE02120300000000202051'
  const { id: accountId } = addBankAccount({ displayName: 'Nord', iban })
  const bill = addRecord(invoices, {
    invoiceNumber: 'RE-2026-017',
    status: 'sent',
    total: 40,
    dueDate: '2026-08-01',
    customerSnapshot: { name: 'Kranich Film GmbH' },
  })
  addCompany({ name: 'Nord Verleih', numbering: { invoice: { prefix: 'NV' } } })
  const payer = '<RltdPties><Dbtr><Nm>Kranich Film</Nm></Dbtr></RltdPties>'
  const purpose = `<NtryDtls><TxDtls>${payer}<RmtInf><Ustrd>RE-2026-017</Ustrd></RmtInf></TxDtls></NtryDtls></Ntry>`
  const paid = entry('2026-08-03', '40.00').replace('</Ntry>', purpose)
  const file = new File([(await camtOf(paid).text()).replace(/DE89\d+/, iban)], 'month.xml')
  render(<ImportDialog files={[file]} onBusy={vi.fn()} onClose={vi.fn()} />)
  expect(await screen.findByLabelText('Account')).toHaveTextContent('Nord, My Company')
  await user.click(await screen.findByRole('button', { name: 'Import 1 payment' }))
  await vi.waitFor(() => expect(getRecord(invoices, bill.id)?.status).toBe('paid'))
  expect(getLoaded(bankTransactions).filter((line) => line.accountId === accountId)).toHaveLength(1)
})
