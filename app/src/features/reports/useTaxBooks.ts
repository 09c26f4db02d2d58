import { useMemo } from 'react'
import { useIssuer, useResolvedAccountingProfile } from '@/core/companies'
import { useLastCashYear, useMoneyBooks } from '@/core/ledger'
import type { TaxBooks } from '@/data/accounting'
import { normalizeElsterIdentity } from '@/data/companies'

/** All that reports read of the company whose books are open, and who it is. */
export function useTaxBooks() {
  const money = useMoneyBooks()
  const lastCashYear = useLastCashYear()
  const issuer = useIssuer()
  const profile = useResolvedAccountingProfile()
  const elster = profile?.elster ?? normalizeElsterIdentity({})
  const taxation = elster.versteuerungsart ?? 'soll'
  const books = useMemo((): TaxBooks => ({ ...money, taxation }), [money, taxation])
  const isBilanz = profile?.gewinnermittlungsart === 'bilanz'
  return {
    books,
    issuer,
    elster,
    datevConfig: profile?.preferences.datevConfig ?? {},
    isBilanz,
    /** Up to this year there is an EÜR; null without any. */
    lastEuerYear: isBilanz ? lastCashYear : Number.POSITIVE_INFINITY,
  }
}

export type OpenBooks = ReturnType<typeof useTaxBooks>
