import { roundMoney } from '@common/money'
import type { Changes } from '@/data/changes'
import { type BankAccount, bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactions } from '@/data/records/bankTransactions'
import { getLoaded, getRecord, inOneStep } from '../records'
import { editBankAccount } from './accounts'

/** What a statement says of the day on which it begins. */
export interface StatementOpening {
  opening: number | null
  from: string | null
  currency: string
}

type Opening = Pick<BankAccount, 'openingBalance' | 'openingBalanceDate' | 'balanceKnownOn'>

/**
 * The opening balance that a statement knows for an account without one. Payments from before its first day are in the
 * statement's balance already, so they are taken off. Wants a ledger that is loaded.
 */
export function openingFrom(
  account: BankAccount | undefined,
  { opening, from, currency }: StatementOpening,
): Opening | undefined {
  if (!account || account.openingBalance || opening === null || !from) return
  if (currency && account.currency && currency !== account.currency) return
  const earlier = getLoaded(bankTransactions).filter(
    ({ accountId, bookingDate }) => accountId === account.id && bookingDate < from,
  )
  const openingBalance = roundMoney(earlier.reduce((rest, { amount }) => rest - amount, opening))
  if (!openingBalance) return
  const [first = from] = earlier.map(({ bookingDate }) => bookingDate).sort()
  return { openingBalance, openingBalanceDate: first, balanceKnownOn: from }
}

export function takeOpening(accountId: string, statement: StatementOpening, description: string): Changes {
  const found = openingFrom(getRecord(bankAccounts, accountId), statement)
  return found ? inOneStep(() => editBankAccount(accountId, found), { description }) : []
}
