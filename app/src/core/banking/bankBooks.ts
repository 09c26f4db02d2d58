import { useEffect, useMemo } from 'react'
import { discountsKept } from '@/data/accounting/events'
import { type BankTransactionLink, bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import type { Invoice } from '@/data/records/invoices'
import { reportWarn } from '@/shared/services/logger'
import { loadRecords, useIfLoaded } from '../records'

export interface BankBooks {
  bankTransactions: readonly BankTransaction[]
  bankTransactionLinks: readonly BankTransactionLink[]
}

/** What the bank says, for pages that stand without it; null until it was read, which happens only where it is needed. */
export function useBankRecords(isNeeded: boolean): BankBooks | null {
  const links = useIfLoaded(bankTransactionLinks)
  const lines = useIfLoaded(bankTransactions)
  useEffect(() => {
    if (!isNeeded) return
    Promise.all([bankTransactionLinks, bankTransactions].map((kind) => loadRecords(kind))).catch(
      (error: unknown) =>
        reportWarn({ message: 'Bank lines could not be read', error, source: 'useBankRecords' }),
    )
  }, [isNeeded])
  return useMemo(
    () => (isNeeded && links && lines ? { bankTransactions: lines, bankTransactionLinks: links } : null),
    [isNeeded, links, lines],
  )
}

/** What customers kept of some invoices for paying early. */
export function useDiscountsKept(invoices: readonly Invoice[]): ReturnType<typeof discountsKept> {
  const bank = useBankRecords(invoices.some(({ status }) => status === 'paid'))
  return discountsKept({ invoices: [...invoices], ...bank })
}
