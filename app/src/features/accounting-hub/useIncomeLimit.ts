/*
 * Collects invoices, bank lines, their links and cash entries and hands them to the income limit
 * calculation for the given day. The result is memoized and comes once the last of the four
 * collections is there.
 */
import { useMemo } from 'react'
import { isOfTaxpayer, useCompanies, useIssuer } from '@/core/companies'
import { useIfLoaded } from '@/core/records'
import { incomeLimitOn } from '@/data/accounting/overview'
import type { IncomeLimit } from '@/data/notifications/words/invoices'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { invoices } from '@/data/records/invoices'

/** How near a small business is to charging VAT; null for all others, and while its payments are being read. */
export function useIncomeLimit(today: string): IncomeLimit | null {
  const { isSmallBusiness, vatStatus } = useIssuer()
  const { country } = vatStatus
  const companies = useCompanies()
  const sold = useIfLoaded(invoices)
  const lines = useIfLoaded(bankTransactions)
  const links = useIfLoaded(bankTransactionLinks)
  const till = useIfLoaded(cashBookEntries)
  return useMemo(() => {
    // An empty list is truthy and passes, so a business without any cash entries still gets its
    // answer.
    if (!isSmallBusiness || !sold || !lines || !links || !till) return null
    // Invoices and cash entries are narrowed to the taxpayer of the active company, while bank
    // lines and links go in whole.
    const isCounted = isOfTaxpayer({ companyId: companies.activeCompanyId }, companies)
    // Expenses and their categories go in empty: the limit is about income.
    return incomeLimitOn(today, {
      invoices: sold.filter(isCounted),
      cashBookEntries: till.filter(isCounted),
      bankTransactions: lines,
      bankTransactionLinks: links,
      expenses: [],
      expenseCategories: [],
      isSmallBusiness,
      country,
    })
  }, [isSmallBusiness, country, companies, sold, lines, links, till, today])
}
