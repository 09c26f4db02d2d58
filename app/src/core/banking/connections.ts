import type { FintsAccount } from '@common/banking/fints'
import { actingUid } from '@/data/auth'
import { fintsSyncFromDate, reshapeSidecarTransaction } from '@/data/banking/fints/fintsLines'
import { type BankReply, createFintsRelay } from '@/data/banking/services/fintsRelay'
import { type BankAccount, bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactions } from '@/data/records/bankTransactions'
import { getLoaded, getRecords, inOneStep } from '../records'
import { editBankAccount, findSameIban } from './accounts'

export const bankRelay = createFintsRelay()

/** Asks for what was booked since the newest line that is here. */
export const askForLines = (
  credentialId: string,
  { iban, accountId }: Pick<FintsAccount, 'iban' | 'accountId'>,
) => {
  const known = findSameIban(iban)
  const from = known ? fintsSyncFromDate(getLoaded(bankTransactions), known.id) : null
  return bankRelay.fetchTransactions(credentialId, accountId, from)
}

/** Lines as a statement's file would bring them. */
export const linesOf = (reply: Extract<BankReply, { state: 'lines' }>) =>
  reply.lines.flatMap((line) => reshapeSidecarTransaction(line, { userId: actingUid(), accountId: '' }) ?? [])

/** Says of accounts by which connection they are asked, and whether it still stands. */
export function noteConnection(
  ibans: readonly string[],
  credentialId: string,
  fintsStatus: NonNullable<BankAccount['fintsStatus']>,
): void {
  inOneStep(
    () => {
      for (const iban of ibans) {
        const account = findSameIban(iban)
        if (account && (account.fintsCredentialId !== credentialId || account.fintsStatus !== fintsStatus))
          editBankAccount(account.id, { provider: 'fints', fintsCredentialId: credentialId, fintsStatus })
      }
    },
    { isAutomatic: true },
  )
}

/** Connections about which the server was asked since the page was loaded: once is enough. */
const asked = new Set<string>()

/** Asks connections whether the bank still knows them. A question that fails changes nothing. */
export async function checkConnections(accounts: readonly BankAccount[]): Promise<void> {
  const ids = new Set(
    accounts.flatMap(({ status, fintsCredentialId: id }) => (status === 'active' && id) || []),
  )
  const check = async (id: string) => {
    const answer = await bankRelay.getConnectionStatus(id).catch(() => null)
    if (!answer) {
      asked.delete(id) // Without a network, say: the next visit to the page tries again.
      return
    }
    const fintsStatus = answer.status ?? (answer.active ? 'active' : 'requires_tan')
    inOneStep(
      () => {
        for (const account of getRecords(bankAccounts)) {
          if (account.fintsCredentialId === id && account.fintsStatus !== fintsStatus)
            editBankAccount(account.id, { fintsStatus })
        }
      },
      { isAutomatic: true },
    )
  }
  const fresh = [...ids].filter((id) => !asked.has(id))
  for (const id of fresh) asked.add(id)
  await Promise.all(fresh.map(check))
}

/** Ends a connection. The server forgets it; without a network it does so by itself within a day. */
export async function endConnection({ fintsCredentialId: credentialId }: BankAccount): Promise<void> {
  if (!credentialId) return
  await bankRelay.revoke(credentialId).catch(() => {})
  const ended = { provider: undefined, fintsCredentialId: undefined, fintsStatus: undefined }
  inOneStep(() => {
    for (const account of getRecords(bankAccounts)) {
      if (account.fintsCredentialId === credentialId) editBankAccount(account.id, ended)
    }
  })
}
