import type { SettledPair } from '@/core/banking'
import { getLoaded, isLoaded, type Step, subscribeToChanges } from '@/core/records'
import type { Change } from '@/data/changes'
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

/** What a change asks for: documents to add up anew, and lines or documents whose payments count otherwise now. */
interface Work {
  settle?: SettledPair | false
  edited?: readonly (string | false)[]
}

/**
 * Lines that another device has edited: their status may know nothing of a link that was made here. One that is gone, also
 * because its import was taken back, pays nothing any more, one that has another currency now something else, and one that
 * has another day on that.
 */
function afterLine(
  was: BankTransaction | undefined,
  is: BankTransaction | undefined,
  { received }: Step,
): Work {
  const hasMoved = was && (!is || was.currency !== is.currency || was.bookingDate !== is.bookingDate)
  return { edited: [!!was && (received || !!hasMoved) && was.id] }
}

/** The payment of an expense that is gone is open again. */
function afterExpense(was: Expense | undefined, is: Expense | undefined, origin: Step): Work {
  const id = (is ?? was)?.id ?? ''
  const hasChanged = origin.received
    ? hasParts(is) || hasFewerParts(was, is)
    : origin.isAutomatic && hasOtherParts(was, is)
  return {
    edited: [countsAnew(was, is) && id],
    settle: hasChanged && { transactionId: '', entityType: 'expense', entityId: id },
  }
}

const afterInvoice = (was: Invoice | undefined, is: Invoice | undefined, { received }: Step): Work => ({
  edited: [hasOtherRate(was, is) && !!is && is.id],
  settle: received && hasParts(is) && !!is && { transactionId: '', entityType: 'invoice', entityId: is.id },
})

function afterLink(link: BankTransactionLink, { received, isAutomatic }: Step): Work {
  if (received) return { settle: link }
  // Undo brings a document back as it was before its link, also where another one came later.
  return isAutomatic ? { edited: [link.transactionId, link.entityId] } : {}
}

function workOf({ key, before, after }: Change, origin: Step): Work {
  switch (key) {
    case bankTransactions.key:
      return afterLine(before as BankTransaction | undefined, after as BankTransaction | undefined, origin)
    case expenses.key:
      return afterExpense(before as Expense | undefined, after as Expense | undefined, origin)
    case invoices.key:
      return afterInvoice(before as Invoice | undefined, after as Invoice | undefined, origin)
    case bankTransactionLinks.key:
      return afterLink((after ?? before) as BankTransactionLink, origin)
    default:
      return {}
  }
}

/** Another device may have linked a payment to the same document: what was paid of it is then added up anew. */
export default function startBanking(): void {
  let waiting: SettledPair[] = []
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
  subscribeToChanges((changes, origin) => {
    for (const change of changes) {
      const work = workOf(change, origin)
      if (work.settle) waiting.push(work.settle)
      for (const id of work.edited ?? []) if (id) edited.add(id)
    }
    if (waiting.length || edited.size) followSoon()
  })
}
