import type { BankSource } from '@/data/banking'
import { type InState, recordList } from '../recordKind'

/** A bank account, with its balance before the first line. */
export interface BankAccount {
  id: string
  userId: string
  companyId?: string | null
  displayName: string
  iban: string | null
  bic: string | null
  /** Code of three letters, such as "EUR". */
  currency: string
  /** Balance of the account before the first line of its statements. */
  openingBalance: number
  /** "YYYY-MM-DD", like all days here. */
  openingBalanceDate: string
  /**
   * The day on whose morning the balance was known, once older payments have moved the opening balance back. Others from
   * before that day may still follow, and move it, too.
   */
  balanceKnownOn?: string
  syncSource: BankSource
  status: 'active' | 'archived'
  notes: string | null
  /** When somebody said that this account may have the same IBAN as another one. */
  accountDuplicateWarningAcknowledgedAt: string | null
  provider?: 'fints'
  /** A name for the connection to the bank, not a secret. */
  fintsCredentialId?: string
  fintsStatus?: 'active' | 'requires_tan'
  createdAt: string
  updatedAt: string
}

declare module '@/types/appState' {
  interface AppState {
    bankAccounts: InState<typeof bankAccounts>
  }
}

/** A file without a balance, such as a CSV, says nothing of it. */
function withBalance(account: BankAccount, other: BankAccount): BankAccount {
  if (account.openingBalance) return account
  const { balanceKnownOn: _, ...others } = account
  const { openingBalance, openingBalanceDate, balanceKnownOn } = other
  return { ...others, openingBalance, openingBalanceDate, ...(balanceKnownOn && { balanceKnownOn }) }
}

export const bankAccounts = recordList<BankAccount>('bankAccounts', {
  keepsDeleted: true,
  isSensitive: true,
  texts: { displayName: 'line' },
  // Two devices may have read the same new account from different files.
  keepApart: (mine, theirs, common) =>
    common ? [mine, theirs] : [withBalance(mine, theirs), withBalance(theirs, mine)],
  refersTo: { companyId: 'companies', userId: null, fintsCredentialId: null },
})
