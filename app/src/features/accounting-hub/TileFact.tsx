/*
 * Gives some tiles of the hub a live line of text, such as the open sum or the month's payments.
 * Each function is rendered as a component by TileGrid, which finds it in tileFacts by the tile's
 * id and shows the plain description while it suspends. They use hooks, so they must be rendered
 * and not called as plain functions.
 */
import { useMemo } from 'react'
import { useOwnLines } from '@/core/banking/useOwnLines'
import { useCompanyScope, useResolvedAccountingProfile } from '@/core/companies'
import { useLoaded, useRecords } from '@/core/records'
import { computeOpenReceivables, currentMonthBankFlows } from '@/data/accounting/overview'
import { cashBalance } from '@/data/cashbook'
import { bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactions } from '@/data/records/bankTransactions'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { cashRegisters } from '@/data/records/cashRegisters'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatSum } from '@/shared/utils/readAmount'

function OpenInvoices() {
  const { t, locale } = useTranslation()
  const { scope } = useCompanyScope()
  const all = useLoaded(invoices)
  // No day is passed, as only the open total is read here and not the overdue one.
  const { openTotal } = useMemo(() => computeOpenReceivables(scope(all)), [scope, all])
  return t('accountingHub.fact.open', '{amount} € open', { amount: formatSum(openTotal, locale) })
}

function BankMonth() {
  const { t, locale } = useTranslation()
  const { scope } = useCompanyScope()
  const accounts = scope(useRecords(bankAccounts))
  const lines = useOwnLines(useLoaded(bankTransactions))
  const today = useToday()
  // Noon local time keeps the date on the right day, and the memo keeps one Date object per day so
  // that the flows below are not recomputed on each render.
  const noon = useMemo(() => new Date(`${today}T12:00`), [today])
  const { inflow, outflow } = useMemo(() => currentMonthBankFlows(lines, noon), [lines, noon])
  // This has to come after all hooks, because React needs them called in the same order whether or
  // not there are accounts.
  if (!accounts.length) return t('accountingHub.about.banking', 'Payments and their documents')
  return t('accountingHub.fact.bank', 'Payments in {month}: +{inflow} € / −{outflow} €', {
    month: noon.toLocaleDateString(locale, { month: 'long' }),
    inflow: formatSum(inflow, locale),
    outflow: formatSum(outflow, locale),
  })
}

function InTheTill() {
  const { t, locale } = useTranslation()
  const { scope } = useCompanyScope()
  // Archived registers count neither for the sum nor for the question whether there is a till at
  // all.
  const registers = scope(useRecords(cashRegisters)).filter(({ status }) => status !== 'archived')
  const entries = useLoaded(cashBookEntries)
  if (!registers.length) return t('accountingHub.fact.noTill', 'No till yet')
  // Each register picks its balance out of the same list of entries, and the balances are added
  // up.
  const sum = registers.reduce((total, register) => total + cashBalance(register, entries), 0)
  return t('accountingHub.fact.till', '{amount} € in the till', { amount: formatSum(sum, locale) })
}

/** Who makes a Bilanz has no EÜR. */
function Reports() {
  const { t } = useTranslation()
  return useResolvedAccountingProfile()?.gewinnermittlungsart === 'bilanz'
    ? t('accountingHub.fact.bilanz', 'VAT return, DATEV, GoBD export')
    : t('accountingHub.about.reports', 'EÜR, DATEV, GoBD export')
}

/** Areas whose state says more than a description. */
export const tileFacts: Readonly<Record<string, () => string>> = {
  invoices: OpenInvoices,
  banking: BankMonth,
  kassenbuch: InTheTill,
  reports: Reports,
}
