import { actingUid } from '@/data/auth'
import { type BankStatus, canonicalDedup, deleteBankTransaction } from '@/data/banking'
import type { Changes } from '@/data/changes'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { expenses } from '@/data/records/expenses'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { addRecord, getRecord, inOneStep, patchRecords, removeRecord } from '../records'
import { getStandingLinks } from './links'

export const setLineStatus = (
  lines: readonly BankTransaction[],
  status: BankStatus,
  description: string,
): Changes =>
  inOneStep(() => patchRecords(bankTransactions, new Map(lines.map(({ id }) => [id, { status }]))), {
    description,
  })

export type NewLine = Pick<BankTransaction, 'accountId' | 'bookingDate' | 'amount' | 'currency'> &
  Pick<BankTransaction, 'counterparty' | 'counterpartyIban' | 'purposeText'>

/** A line that somebody types, such as one of an account without a file. */
export async function addLine(fields: NewLine): Promise<BankTransaction> {
  const now = nowIso()
  const line = { ...fields, valueDate: null, endToEndId: null, providerTxId: null }
  return addRecord(bankTransactions, {
    ...line,
    id: generateId(),
    userId: actingUid(),
    status: 'unmatched',
    source: 'manual',
    dedupHash: await canonicalDedup(line, actingUid()),
    createdAt: now,
    updatedAt: now,
  })
}

/** Id of the expense for a bank's fee. Each device books the same one. */
const feeIdOf = ({ id }: Pick<BankTransaction, 'id'>): string => stableId(`fee of ${id}`)

/**
 * Names the fee that pays the rest of a line. The first fee is closed: once it was deleted it comes back for the same
 * amount alone, and another rest is a cost of its own.
 */
export function feeIdFor(line: BankTransaction, rest: number, links: readonly BankTransactionLink[]): string {
  const id = feeIdOf(line)
  const known = getRecord(expenses, id)
  const isOther = known?.deleted
    ? known.amountOriginal !== rest
    : links.some(({ entityId }) => entityId === id)
  return isOther ? stableId(`${id} ${rest}`) : id
}

/** A bank fee has no other receipt than its line. */
export function isFeeReceipt(line: BankTransaction): boolean {
  const fee = getRecord(expenses, feeIdOf(line))
  return !!fee && !fee.deleted
}

/** Lines on which a document rests stay. Answers what was changed; a proposal goes with its line. */
export const deleteLines = (lines: readonly BankTransaction[], description: string): Changes =>
  inOneStep(
    () => {
      // Lines of which only a part is linked stay as well: they still count as unmatched.
      const linked = new Set(getStandingLinks().map(({ transactionId }) => transactionId))
      for (const { id } of lines) {
        const line = getRecord(bankTransactions, id)
        if (!line || linked.has(id) || isFeeReceipt(line)) continue
        const status = line.status === 'suggested' ? 'unmatched' : line.status
        deleteBankTransaction({ bankTransactions: [{ ...line, status }] }, id)
        removeRecord(bankTransactions, id)
      }
    },
    { description },
  )
