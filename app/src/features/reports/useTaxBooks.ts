import { useMemo } from 'react'
import { useCompanyScope, useIssuer, useResolvedAccountingProfile } from '@/core/companies'
import { useExpenseCategories } from '@/core/expenses'
import { useLoaded, useRecords } from '@/core/records'
import type { TaxBooks } from '@/data/accounting'
import { assetsInBooks } from '@/data/billing'
import { normalizeElsterIdentity } from '@/data/companies'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { expenses } from '@/data/records/expenses'
import { fixedAssets } from '@/data/records/fixedAssets'
import { invoices } from '@/data/records/invoices'
import { useListedGear } from '@/shared/hooks/device/useListedGear'

/** All that reports read of the company whose books are open, and who it is. */
export function useTaxBooks() {
  const { scope } = useCompanyScope()
  const issuer = useIssuer()
  const profile = useResolvedAccountingProfile()
  const sold = useLoaded(invoices)
  const bought = useLoaded(expenses)
  const lines = useLoaded(bankTransactions)
  const links = useLoaded(bankTransactionLinks)
  const cash = useLoaded(cashBookEntries)
  const gear = useListedGear()
  const assets = useRecords(fixedAssets)
  const expenseCategories = useExpenseCategories()
  const elster = profile?.elster ?? normalizeElsterIdentity({})
  const taxation = elster.versteuerungsart ?? 'soll'
  const { isSmallBusiness } = issuer
  const books = useMemo(
    (): TaxBooks => ({
      invoices: scope(sold),
      expenses: scope(bought),
      expenseCategories,
      bankTransactions: lines,
      bankTransactionLinks: links,
      cashBookEntries: scope(cash),
      assets: assetsInBooks(scope(gear), scope(assets)).assets,
      ...{ isSmallBusiness, taxation },
    }),
    [scope, sold, bought, expenseCategories, lines, links, cash, gear, assets, isSmallBusiness, taxation],
  )
  const isBilanz = profile?.gewinnermittlungsart === 'bilanz'
  return { books, issuer, elster, datevConfig: profile?.preferences.datevConfig ?? {}, isBilanz }
}

export type OpenBooks = ReturnType<typeof useTaxBooks>
