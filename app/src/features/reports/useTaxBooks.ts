import { useMemo } from 'react'
import { useIssuer, useResolvedAccountingProfile } from '@/core/companies'
import { useLastCashYear, useMoneyBooks } from '@/core/ledger'
import type { TaxBooks } from '@/data/accounting'
import { isCorporation, normalizeElsterIdentity } from '@/data/companies'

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
    /** A GmbH or UG had a Bilanz from its first day on, also where its first papers here are older than its books. */
    hasShares: isCorporation(issuer.legalForm),
    /** Up to this year there is no journal, but an EÜR; null without any such year. */
    lastEuerYear: isBilanz ? lastCashYear : Number.POSITIVE_INFINITY,
  }
}

export type OpenBooks = ReturnType<typeof useTaxBooks>
