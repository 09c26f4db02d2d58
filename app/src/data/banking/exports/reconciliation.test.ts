import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import { buildReconciliationReport } from '..'

it('names invoices as open once somebody has to pay them, less what was credited', () => {
  const invoiceDate = '2026-04-02'
  const invoices: Invoice[] = [
    { id: 'draft', status: 'draft', total: 50, invoiceDate },
    { id: 'waits for its number', status: 'pending', total: 50, invoiceDate },
    { id: 'sent', status: 'sent', total: 100, invoiceDate },
    {
      id: 'credit',
      status: 'finalized',
      total: -30,
      invoiceDate,
      isCreditNote: true,
      creditsInvoiceId: 'sent',
    },
  ]
  const period = { periodFrom: '2026-04-01', periodTo: '2026-04-30' }
  const report = buildReconciliationReport({ period, accounts: [], transactions: [], invoices })
  expect(report.invoices.map(({ invoice, open }) => [invoice.id, open])).toEqual([['sent', 70]])
})
