import { useMemo } from 'react'
import { preferencesOfCompany } from '@/data/companies'
import { type QuoteSettings, quoteSettingsOf } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { preferences } from '@/data/records/preferences'
import { companyOf, getCompanies, useResolvedAccountingProfile } from '../companies'
import { getSingle } from '../records'

/** Settings of the business that writes a quote; without a quote, those of the books that are open. */
export function getQuoteSettings(quote?: Pick<Quote, 'companyId'>): QuoteSettings {
  const company = quote ? companyOf(quote) : getCompanies().activeCompany
  return quoteSettingsOf(company ? preferencesOfCompany(company) : getSingle(preferences))
}

/** The same for screens, which follow what somebody changes. */
export function useQuoteSettings(quote?: Pick<Quote, 'companyId'>): QuoteSettings {
  const profile = useResolvedAccountingProfile(quote && companyOf(quote)?.id)
  return useMemo(() => quoteSettingsOf(profile?.preferences ?? {}), [profile])
}
