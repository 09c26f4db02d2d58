import { getLoaded, getRecord } from '@/core/records'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'

export const namingLists = [bankTransactionLinks, invoices, expenses] as const

let lists: readonly unknown[] = []
let text = ''
let numbers: ReadonlyMap<string, string> = new Map()

/**
 * The numbers of documents by the payments that are linked to them. The same map as long as none has changed: the search
 * reads all payments anew with another one, and invoices are edited all day.
 */
export function linkedNumbers(): ReadonlyMap<string, string> {
  const present = [getLoaded(bankTransactionLinks), getLoaded(invoices), getLoaded(expenses)]
  if (present.every((list, place) => list === lists[place])) return numbers
  lists = present
  const found = new Map<string, string>()
  for (const { transactionId, entityType, entityId } of getLoaded(bankTransactionLinks)) {
    const number =
      entityType === 'expense'
        ? getRecord(expenses, entityId)?.receiptNumber
        : getRecord(invoices, entityId)?.invoiceNumber
    if (number) found.set(transactionId, [found.get(transactionId), number].filter(Boolean).join(', '))
  }
  const now = JSON.stringify([...found])
  if (now !== text) numbers = found
  text = now
  return numbers
}
