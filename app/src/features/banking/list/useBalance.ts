import { groupBy } from '@common/groupBy'
import { useMemo } from 'react'
import type { BankAccount } from '@/data/records/bankAccounts'
import { useTranslation } from '@/i18n'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'

/**
 * What stands on the chosen account, else on all that are in use, in each currency. `sums` is what the lines of each account
 * come to. A single account is named.
 */
export function useBalance(
  accounts: readonly BankAccount[],
  sums: ReadonlyMap<string, number>,
  accountId: string,
): { name: string; balance: string } {
  const { locale } = useTranslation()
  return useMemo(() => {
    const inUse = accounts.filter(({ id, status }) => (accountId ? id === accountId : status === 'active'))
    const byCurrency = groupBy(inUse, ({ currency }) => currencyUnit(currency || undefined))
    const totals = [...byCurrency].map(([unit, some]) => {
      const held = some.reduce((sum, { id, openingBalance }) => sum + openingBalance + (sums.get(id) ?? 0), 0)
      return `${formatSum(held, locale)} ${unit}`
    })
    return { name: inUse.length === 1 ? (inUse[0]?.displayName ?? '') : '', balance: totals.join(', ') }
  }, [accounts, sums, accountId, locale])
}
