import type { SettledPair } from '@/core/banking'
import { getLoaded, isLoaded, subscribeToChanges } from '@/core/records'
import { type BankTransactionLink, bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { type Expense, expenses } from '@/data/records/expenses'
import { type Invoice, invoices } from '@/data/records/invoices'
import { reportWarn } from '@/shared/services/logger'

/** A download brings many at once, and an exchange rate is typed digit by digit. */
const pause = 500

/**
 * Whether a document was paid in parts. Two devices may each have added one, and the paid sum then knows only one of
 * them.
 */
const hasParts = (document: Invoice | Expense | undefined) =>
  document?.status === 'partially_paid' && (document.manualPayments?.length ?? 0) > 1

/** Undo brings the status of a bill back as it was, also where somebody else has paid a part meanwhile. */
const hasOtherParts = (before?: Expense, after?: Expense) =>
  !!before && !!after && before.manualPayments?.length !== after.manualPayments?.length

/** Another device has taken a payment back: its status may still be that with all of them. */
const hasFewerParts = (before?: Expense, after?: Expense) =>
  !!before && !!after && (after.manualPayments?.length ?? 0) < (before.manualPayments?.length ?? 0)

/** What the bank has paid of it in euros is worth something else now. */
const hasOtherRate = (before?: Invoice, after?: Invoice) =>
  !!before && !!after && before.fxRate !== after.fxRate && after.status !== 'draft'

/**
 * The bank may have paid of it, in another currency also before anybody knew what that is worth. Not of a bill: its first
 * payment would close it while somebody still types the exchange rate.
 */
const mayBePaid = ({ paidAmount, currencyOriginal = 'EUR', isVendorBill }: Expense) =>
  !!paidAmount || (currencyOriginal !== 'EUR' && !isVendorBill)

/** Somebody had opened it again, and may have given it another total. */
const isMended = (before: Expense, after: Expense) => before.status === 'draft' && after.status !== 'draft'

/** An expense that the bank has paid was deleted, has come back, or is worth something else now. */
const countsAnew = (before?: Expense, after?: Expense) =>
  !!before &&
  !!after &&
  mayBePaid(before) &&
  (isMended(before, after) ||
    !!before.deleted !== !!after.deleted ||
    before.amountEur !== after.amountEur ||
    before.amountOriginal !== after.amountOriginal)

/** Another device may have linked a payment to the same document: what was paid of it is then added up anew. */
export default function startBanking(): void {
  let waiting: SettledPair[] = []
  /**
   * Lines that another device has edited: their status may know nothing of a link that was made here. One that is gone,
   * also because its import was taken back, pays nothing any more, one that has another currency now something else, and
   * one that has another day on that.
   * The payment of an expense that is gone is open again.
   */
  let edited = new Set<string>()
  const follow = async () => {
    const links = waiting
    const changed = edited
    waiting = []
    edited = new Set()
    const { settleReceived } = await import('@/core/banking')
    await settleReceived(links, changed)
  }
  let timer: ReturnType<typeof setTimeout> | undefined
  const followSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(
      () =>
        void follow().catch((error: unknown) =>
          reportWarn({ message: 'Received payments were not added up', error, source: 'startBanking' }),
        ),
      pause,
    )
  }
  // Somebody may have typed an exchange rate before this runs.
  const opened = new Date(performance.timeOrigin).toISOString()
  for (const { id, fxRate, updatedAt = '' } of isLoaded(invoices) ? getLoaded(invoices) : []) {
    if (fxRate && updatedAt > opened) edited.add(id)
  }
  if (edited.size) followSoon()
  subscribeToChanges((changes, { received, isAutomatic }) => {
    for (const { key, id, before, after } of changes) {
      if (key === bankTransactions.key) {
        const [was, is] = [before, after] as (BankTransaction | undefined)[]
        if (was && (received || !is || was.currency !== is.currency || was.bookingDate !== is.bookingDate))
          edited.add(id)
      } else if (key === expenses.key) {
        const [was, is] = [before, after] as (Expense | undefined)[]
        if (countsAnew(was, is)) edited.add(id)
        if (received ? hasParts(is) || hasFewerParts(was, is) : isAutomatic && hasOtherParts(was, is))
          waiting.push({ transactionId: '', entityType: 'expense', entityId: id })
      } else if (key === invoices.key) {
        const [was, is] = [before, after] as (Invoice | undefined)[]
        if (hasOtherRate(was, is)) edited.add(id)
        if (received && hasParts(is)) waiting.push({ transactionId: '', entityType: 'invoice', entityId: id })
      } else if (key === bankTransactionLinks.key) {
        const link = (after ?? before) as BankTransactionLink
        if (received) waiting.push(link)
        // Undo brings a document back as it was before its link, also where another one came later.
        else if (isAutomatic) edited.add(link.transactionId).add(link.entityId)
      }
    }
    if (waiting.length || edited.size) followSoon()
  })
}
