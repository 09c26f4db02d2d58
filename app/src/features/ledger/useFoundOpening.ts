/*
 * Joins two calculations for one day into a single opening: one from owned gear and fixed assets,
 * the other from bank accounts and cash registers. Both also get the money books of the ledger,
 * and the records pass through the scope of the company first.
 */
import { useMemo } from 'react'
import { useCompanyScope } from '@/core/companies'
import { useRecords } from '@/core/records'
import { type FoundOpening, moneyHeldAt, openingBalancesAt } from '@/data/accounting/ledger'
import { bankAccounts } from '@/data/records/bankAccounts'
import { cashRegisters } from '@/data/records/cashRegisters'
import { fixedAssets } from '@/data/records/fixedAssets'
import { ownedGear } from '@/data/records/ownedGear'
import type { Ledger } from './useLedger'

/** What the records know of the company on the morning of a day. */
export function useFoundOpening({ money }: Pick<Ledger, 'money'>, day: string): FoundOpening {
  const { scope } = useCompanyScope()
  const gear = useRecords(ownedGear)
  const noted = useRecords(fixedAssets)
  const accounts = useRecords(bankAccounts)
  const tills = useRecords(cashRegisters)
  // The scope is a dependency like the records, so a change of it recalculates the opening.
  return useMemo(
    () => ({
      ...openingBalancesAt({ ...money, ownedGear: scope(gear), fixedAssets: scope(noted) }, day),
      ...moneyHeldAt({ ...money, bankAccounts: scope(accounts), cashRegisters: scope(tills) }, day),
    }),
    [money, gear, noted, accounts, tills, scope, day],
  )
}
