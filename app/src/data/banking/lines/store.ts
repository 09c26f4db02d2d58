import type { BankAccount } from '@/data/records/bankAccounts'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { generateId } from '@/shared/utils/generateId'
import { isNumber, isRecord, nowIso } from '@/shared/utils/plain'
import { bankSources } from '../closedLists'

/** A line that can't be kept; the message says what is wrong, in English, and screens turn the code into words. */
export class BankValidationError extends Error {
  override name = 'BankValidationError'
  readonly code: string
  readonly field: string | undefined
  constructor(message: string, code: string, field?: string) {
    super(message)
    this.code = code
    this.field = field
  }
}

interface Options {
  now?: string
  id?: string
}
interface Accounts {
  bankAccounts?: readonly BankAccount[]
}
interface Lines {
  bankTransactions?: readonly BankTransaction[]
}

const listOf = <T>(value: readonly T[] | undefined): readonly T[] => (Array.isArray(value) ? value : [])

function demandOneOf(value: unknown, allowed: readonly string[], code: string, field: string): void {
  if (value !== undefined && !allowed.includes(value as string))
    throw new BankValidationError(`${field} must be one of ${allowed.join(', ')}`, code, field)
}

const demandAccountValues = ({ syncSource, status }: Partial<BankAccount>) => {
  demandOneOf(syncSource, bankSources, 'INVALID_BANK_TX_SOURCE', 'syncSource')
  demandOneOf(status, ['active', 'archived'], 'INVALID_BANK_ACCOUNT_STATUS', 'status')
}

export function createBankAccount<State extends Accounts>(
  state: State,
  partial: Partial<BankAccount>,
  { now = nowIso(), id = generateId() }: Options = {},
): { state: State & { bankAccounts: BankAccount[] }; account: BankAccount } {
  if (!isRecord(partial))
    throw new BankValidationError('createBankAccount: partial is required', 'BANK_ACCOUNT_REQUIRED')
  const { userId, displayName, openingBalance } = partial
  if (!userId)
    throw new BankValidationError('An account needs its owner', 'BANK_ACCOUNT_USER_ID_REQUIRED', 'userId')
  if (!displayName) {
    throw new BankValidationError(
      'An account needs a name',
      'BANK_ACCOUNT_DISPLAY_NAME_REQUIRED',
      'displayName',
    )
  }
  demandAccountValues(partial)
  const account: BankAccount = {
    id,
    userId,
    displayName,
    ...(partial.companyId && { companyId: partial.companyId }),
    iban: partial.iban ?? null,
    bic: partial.bic ?? null,
    currency: partial.currency ?? 'EUR',
    openingBalance: isNumber(openingBalance) ? openingBalance : 0,
    openingBalanceDate: partial.openingBalanceDate ?? now.slice(0, 10),
    syncSource: partial.syncSource ?? 'manual',
    status: partial.status ?? 'active',
    notes: partial.notes ?? null,
    accountDuplicateWarningAcknowledgedAt: null,
    createdAt: now,
    updatedAt: now,
  }
  return { state: { ...state, bankAccounts: [...listOf(state.bankAccounts), account] }, account }
}

export function updateBankAccount<State extends Accounts>(
  state: State,
  id: string,
  partial: Partial<BankAccount>,
  { now = nowIso() }: Options = {},
): State & { bankAccounts: BankAccount[] } {
  if (!id)
    throw new BankValidationError('updateBankAccount: id is required', 'BANK_ACCOUNT_ID_REQUIRED', 'id')
  if (!isRecord(partial))
    throw new BankValidationError('updateBankAccount: partial is required', 'BANK_ACCOUNT_PARTIAL_REQUIRED')
  demandAccountValues(partial)
  const accounts = listOf(state.bankAccounts)
  if (!accounts.some((account) => account.id === id))
    throw new BankValidationError(`Bank account ${id} not found`, 'BANK_ACCOUNT_NOT_FOUND', 'id')
  const edit = { ...partial, updatedAt: now }
  return {
    ...state,
    bankAccounts: accounts.map((account) => (account.id === id ? { ...account, ...edit } : account)),
  }
}

/** Deletes a line that has no link and no proposal: everything else has left its mark elsewhere. */
export function deleteBankTransaction<State extends Lines>(
  state: State,
  id: string,
): State & { bankTransactions: BankTransaction[] } {
  if (!id) throw new BankValidationError('deleteBankTransaction: id is required', 'BANK_TX_ID_REQUIRED', 'id')
  const lines = listOf(state.bankTransactions)
  const line = lines.find((other) => other.id === id)
  if (!line) throw new BankValidationError(`Bank transaction ${id} not found`, 'BANK_TX_NOT_FOUND', 'id')
  if (line.status !== 'unmatched') {
    throw new BankValidationError(
      `Cannot delete bank transaction in status '${line.status}' — only 'unmatched' rows can be hard-deleted (REQ-BANK-033).`,
      'BANK_TX_DELETE_BLOCKED',
      'status',
    )
  }
  return { ...state, bankTransactions: lines.filter((other) => other.id !== id) }
}
