import { useMemo } from 'react'
import { bankAccounts } from '@/data/records/bankAccounts'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { useCompanyScope } from '../companies'
import { useRecords } from '../records'

/** Bank lines of the company whose books are open. A line knows its account, and the account its company. */
export function useOwnLines(lines: readonly BankTransaction[]): readonly BankTransaction[] {
  const { scope } = useCompanyScope()
  const accounts = useRecords(bankAccounts)
  return useMemo(() => {
    const own = scope(accounts)
    if (own.length === accounts.length) return lines
    const ids = new Set(own.map(({ id }) => id))
    return lines.filter(({ accountId }) => ids.has(accountId))
  }, [scope, accounts, lines])
}
