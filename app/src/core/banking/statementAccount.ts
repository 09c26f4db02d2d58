import {
  findAccountOf,
  findAccountOfTable,
  isValidIban,
  type StatementLine,
  type TableForm,
} from '@/data/banking'
import type { Changes } from '@/data/changes'
import { bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactions } from '@/data/records/bankTransactions'
import { throughSteps } from '@/shared/utils/inSlices'
import { ownOf } from '../companies/scopeNow'
import { getLoaded, getRecord, getRecords, inOneStep, loadRecords } from '../records'
import { editBankAccount, findSameIban } from './accounts'

interface Statement {
  iban: string | null
  lines: readonly StatementLine[]
  table?: TableForm
}

/**
 * Which account a statement belongs to whose IBAN none has, or that names none. Tables of some banks don't: their account
 * is known by the payments that it shares with the statement, and by earlier tables.
 */
export async function findAccountOfStatement({ iban, lines, table }: Statement): Promise<string | undefined> {
  if (iban && findSameIban(iban)) return undefined
  const currency = lines[0]?.currency
  const accounts = ownOf(getRecords(bankAccounts)).filter((account) =>
    account.status !== 'active' ? false : iban ? !account.iban : !currency || account.currency === currency,
  )
  if (!accounts.length) return undefined
  await loadRecords(bankTransactions)
  const ids = accounts.map(({ id }) => id)
  const shared = await throughSteps(findAccountOf(lines, ids, getLoaded(bankTransactions)))
  if (shared || iban) return shared
  return table ? findAccountOfTable(table, accounts, getLoaded(bankTransactions)) : ids[0]
}

/** Its next statement may share no payment with it. */
export function learnIban(accountId: string, iban: string | null, description: string): Changes {
  const account = getRecord(bankAccounts, accountId)
  if (!account || account.iban || !isValidIban(iban) || findSameIban(iban)) return []
  return inOneStep(() => editBankAccount(accountId, { iban }), { description })
}
