import { findAccountOf, isValidIban, type StatementLine } from '@/data/banking'
import type { Changes } from '@/data/changes'
import { bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactions } from '@/data/records/bankTransactions'
import { ownOf } from '../companies/scopeNow'
import { getLoaded, getRecord, getRecords, inOneStep, loadRecords } from '../records'
import { editBankAccount, findSameIban } from './accounts'

interface Statement {
  iban: string | null
  lines: readonly StatementLine[]
}

/** Tables of some banks name no IBAN: the account that they began is known by the payments that a statement shares with it. */
export async function findAccountWithoutIban({ iban, lines }: Statement): Promise<string | undefined> {
  if (!iban || findSameIban(iban)) return undefined
  const nameless = ownOf(getRecords(bankAccounts)).flatMap((account) =>
    account.iban || account.status !== 'active' ? [] : account.id,
  )
  if (!nameless.length) return undefined
  await loadRecords(bankTransactions)
  return findAccountOf(lines, nameless, getLoaded(bankTransactions))
}

/** Its next statement may share no payment with it. */
export function learnIban(accountId: string, iban: string | null, description: string): Changes {
  const account = getRecord(bankAccounts, accountId)
  if (!account || account.iban || !isValidIban(iban) || findSameIban(iban)) return []
  return inOneStep(() => editBankAccount(accountId, { iban }), { description })
}
