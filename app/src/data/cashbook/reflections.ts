import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { dayOf } from '@/data/accounting'
import { cashOf, euroRateOf } from '@/data/invoices'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { CashRegister } from '@/data/records/cashRegisters'
import type { Expense } from '@/data/records/expenses'
import type { FiscalYear } from '@/data/records/fiscalYears'
import type { Invoice } from '@/data/records/invoices'
import { stableId } from '@/shared/utils/stableId'
import { type Closing, closingOf, isDayClosed } from './closing'
import { isCashEntryLocked } from './isCashEntryLocked'
import { nextBelegNr } from './ledger'

interface Circumstances {
  registers: readonly CashRegister[]
  currentUid: string
  now: string
  /** The locked years of the company that a till belongs to. */
  lockedYearsOf?: (register: CashRegister) => readonly FiscalYear[]
}
type Context = Circumstances & { entries: readonly CashBookEntry[] }

/** What a document did to a till. */
type CashMovement = Pick<
  CashBookEntry,
  'registerId' | 'direction' | 'type' | 'amountGross' | 'entryDate' | 'counterparty' | 'description'
> & {
  /** Which of several payments this is; null where the document was paid at once. */
  sourcePart: string | null
  correctsId?: string
  openDay?: string
}

interface Source {
  sourceType: 'expenseReflection' | 'invoiceReflection'
  sourceId: string
  movements: readonly CashMovement[]
}

interface Paid {
  registerId: string | null | undefined
  amount: unknown
  day: string | null | undefined
  part?: string
}

/** Money that goes back moves the other way. Without amount or day there is nothing to write down yet. */
function toMovement(kind: 'income' | 'expense', who: string, { registerId, amount, day = '', part }: Paid) {
  const entryDate = (day ?? '').slice(0, 10)
  const sum = roundMoney(Number(amount) || 0)
  if (!registerId || !sum || Number.isNaN(dayNumber(entryDate))) return []
  const isIn = (kind === 'income') === sum > 0
  const word = sum < 0 ? 'Rückzahlung' : kind === 'income' ? 'Bareinnahme' : 'Barausgabe'
  const movement: CashMovement = {
    registerId,
    type: kind,
    direction: isIn ? 'in' : 'out',
    amountGross: Math.abs(sum),
    entryDate,
    counterparty: who || null,
    description: who ? `${word} — ${who}` : word,
    sourcePart: part ?? null,
  }
  return [movement]
}

function sourceOfExpense(expense: Expense): Source {
  const { id, vendor = '', deleted, paymentMethod, cashRegisterId, amountEur, occurredAt } = expense
  const parts = expense.manualPayments ?? []
  const whole = paymentMethod === 'cash' && { registerId: cashRegisterId, amount: amountEur, day: occurredAt }
  const paid: Paid[] = parts.length
    ? parts.map((part) => ({
        registerId: part.registerId,
        amount: part.amount,
        day: part.date,
        part: part.id,
      }))
    : whole
      ? [whole]
      : []
  const movements = deleted ? [] : paid.flatMap((payment) => toMovement('expense', vendor, payment))
  return { sourceType: 'expenseReflection', sourceId: id, movements }
}

/** Tills hold euros. What is there stays as it was noted until somebody gives the exchange rate. */
function sourceOfInvoice(invoice: Invoice): Source {
  const { id, deleted, manualPayments = [], customerSnapshot } = invoice
  const cashPayment = cashOf(invoice)
  const rate = euroRateOf(invoice) ?? 1
  const paid: Paid[] = manualPayments.map(({ id: part, registerId, amount, paidAt: day }) => ({
    registerId,
    amount: amount * rate,
    day,
    part,
  }))
  if (cashPayment) {
    const { registerId, amount, paidAt: day } = cashPayment
    paid.push({ registerId, amount: amount * rate, day })
  }
  const who = customerSnapshot?.name ?? ''
  const movements = deleted ? [] : paid.flatMap((payment) => toMovement('income', who, payment))
  return { sourceType: 'invoiceReflection', sourceId: id, movements }
}

const nameOf = ({ sourceType, sourceId }: { sourceType: string; sourceId: string | null }) =>
  `${sourceType} ${sourceId}`

const partOf = ({ sourcePart }: CashBookEntry) => sourcePart ?? null

/**
 * The description follows from the rest. Another version of the app words it differently, and two devices would go on
 * correcting each other.
 */
const isSame = (entry: CashBookEntry, { description: _, ...movement }: CashMovement) =>
  (Object.keys(movement) as (keyof typeof movement)[]).every(
    (field) => (entry[field] ?? null) === (movement[field] ?? null),
  )

/**
 * A correction belongs to its own day, and so does cash that was noted late: on the day of the document it would change
 * balances that are locked. Earlier versions have put some back there.
 */
function onItsDay(entry: CashBookEntry, movement: CashMovement): CashMovement {
  const { correctsId, openDay, entryDate, createdAt } = entry
  if (!correctsId) return movement
  const isPutBack = !openDay && entryDate === movement.entryDate && !isCashEntryLocked(entry)
  const day = isPutBack ? dayOf(createdAt) : entryDate
  return { ...movement, entryDate: day, openDay: day }
}

interface Place extends Omit<Circumstances, 'registers'> {
  register: CashRegister
  belegNr: number
  correctsId?: string
}

function newReflection(
  { sourceType, sourceId }: Omit<Source, 'movements'>,
  movement: CashMovement,
  { register, belegNr, currentUid, now, correctsId = '' }: Place,
): CashBookEntry {
  // Each device gives the same id: what two of them notice at once is one entry.
  const id = stableId(['cash', sourceType, sourceId, movement.sourcePart ?? '', correctsId].join(' '))
  return {
    ...movement,
    id,
    belegNr,
    sourceType,
    sourceId,
    ...(correctsId && { correctsId }),
    companyId: register.companyId ?? null,
    netAmount: null,
    vatAmount: null,
    vatRate: null,
    categoryId: null,
    userNotes: null,
    isReversal: false,
    reversalOfId: null,
    reversalReason: null,
    immutableSince: null,
    festgeschrieben: false,
    lockedSnapshot: null,
    statusEvents: [{ id: stableId(`created ${id}`), at: now, byUid: currentUid, action: 'created' }],
    createdAt: now,
    updatedAt: now,
  }
}

/** Brings what the tills say of these documents in step with them. Answers the very same list where nothing changes. */
function reflect(
  sources: readonly Source[],
  { entries, registers, currentUid, now, lockedYearsOf }: Context,
): readonly CashBookEntry[] {
  const closings = new Map<string, Closing | null>()
  /** What has closed the day of a movement, where that is so. */
  const closedBy = ({ registerId, entryDate }: CashMovement): string | undefined => {
    if (!closings.has(registerId)) {
      const register = registers.find(({ id }) => id === registerId)
      const years = register && lockedYearsOf?.(register)
      closings.set(registerId, closingOf(register ?? { id: registerId }, entries, years))
    }
    const closing = closings.get(registerId) ?? null
    return isDayClosed(entryDate, closing, now) ? closing?.closedBy : undefined
  }
  /** Cash that is noted late stands on another day than its document. */
  const onOpenDay = (movement: CashMovement, openDay: string): CashMovement => {
    const correctsId = movement.entryDate === openDay ? undefined : closedBy(movement)
    return correctsId ? { ...movement, entryDate: openDay, openDay, correctsId } : movement
  }
  const known = groupBy(
    entries.filter(({ sourceType }) => sourceType !== 'native'),
    nameOf,
  )
  const reversed = new Set(entries.flatMap(({ reversalOfId }) => reversalOfId ?? []))
  const changed = new Map<string, CashBookEntry | null>()
  const wanted: { source: Source; movement: CashMovement; register: CashRegister }[] = []
  for (const source of sources) {
    const reflections = (known.get(nameOf(source)) ?? []).filter(({ isReversal }) => !isReversal)
    const open = new Map(source.movements.map((movement) => [movement.sourcePart, movement]))
    // What was reversed is settled: turned round once more it would be wrong.
    const isSettled = (entry: CashBookEntry) => isCashEntryLocked(entry) || reversed.has(entry.id)
    for (const entry of reflections.filter((each) => !isSettled(each))) {
      const ofDocument = open.get(partOf(entry))
      const movement = ofDocument && onOpenDay(onItsDay(entry, ofDocument), entry.entryDate)
      // Another till has numbers of its own.
      if (movement?.registerId !== entry.registerId) changed.set(entry.id, null)
      else {
        open.delete(partOf(entry))
        const { openDay: _, ...rest } = entry
        if (!isSame(entry, movement)) changed.set(entry.id, { ...rest, ...movement, updatedAt: now })
      }
    }
    for (const entry of reflections) {
      if (isSettled(entry)) open.delete(partOf(entry))
    }
    for (const movement of open.values()) {
      const register = registers.find(({ id }) => id === movement.registerId)
      if (register && register.status !== 'archived') wanted.push({ source, movement, register })
    }
  }
  if (!changed.size && !wanted.length) return entries
  const next = entries.flatMap((entry) => {
    const after = changed.get(entry.id)
    return after === null ? [] : (after ?? entry)
  })
  for (const { source, movement, register } of wanted) {
    const belegNr = nextBelegNr(next, register.id)
    const noted = onOpenDay(movement, dayOf(now))
    next.push(newReflection(source, noted, { belegNr, register, currentUid, now }))
  }
  return next
}

export interface CashSources {
  expenses: readonly Expense[]
  invoices: readonly Invoice[]
}

/** Some documents, after they have changed. */
export const reflectSources = ({ expenses, invoices }: CashSources, context: Context) =>
  reflect([...expenses.map(sourceOfExpense), ...invoices.map(sourceOfInvoice)], context)

/** All documents. Reflections of those that are gone go too, unless they are locked. */
export function reconcileCashReflections(
  entries: readonly CashBookEntry[],
  { expenses, invoices, ...context }: CashSources & Circumstances,
): readonly CashBookEntry[] {
  const sources = [...expenses.map(sourceOfExpense), ...invoices.map(sourceOfInvoice)]
  const names = new Set(sources.map(nameOf))
  const gone = groupBy(
    entries.filter((entry) => entry.sourceType !== 'native' && !names.has(nameOf(entry))),
    nameOf,
  )
  const withoutSource = [...gone.values()].flatMap(([entry]): Source[] =>
    entry && entry.sourceType !== 'native'
      ? [{ sourceType: entry.sourceType, sourceId: entry.sourceId ?? '', movements: [] }]
      : [],
  )
  return reflect([...sources, ...withoutSource], { ...context, entries })
}

/** Whether a document was ever paid from a till, or into one. */
export const movesCash = (record: Partial<Expense & Invoice>): boolean =>
  !!record.cashRegisterId || !!record.cashPayment || !!record.manualPayments?.some((part) => part.registerId)

const movementNow = (entry: CashBookEntry, { expense, invoice }: CashSource): CashMovement | undefined =>
  (expense ? sourceOfExpense(expense) : invoice && sourceOfInvoice(invoice))?.movements.find(
    ({ sourcePart }) => sourcePart === partOf(entry),
  )

/** The day on which cash moved for a document, which its entry lacks where that day was closed. */
export const documentDayOf = (entry: CashBookEntry, source: CashSource): string | undefined =>
  movementNow(entry, source)?.entryDate

/** The document of a reflection; neither where it is gone. */
export interface CashSource {
  expense?: Expense | undefined
  invoice?: Invoice | undefined
}

/** Whether a document says something else since its entry was locked: other money, another day or another till. */
export function hasDrifted(entry: CashBookEntry, source: CashSource): boolean {
  if (!isCashEntryLocked(entry) || entry.isReversal || entry.sourceType === 'native') return false
  const now = movementNow(entry, source)
  const movement = now && onItsDay(entry, now)
  return !(['registerId', 'direction', 'amountGross', 'entryDate'] as const).every(
    (field) => movement?.[field] === entry[field],
  )
}

/** Finds the document that an entry reflects. */
export function findCashSource({ expenses, invoices }: CashSources): (entry: CashBookEntry) => CashSource {
  const expenseOf = new Map(expenses.map((expense) => [expense.id, expense]))
  const invoiceOf = new Map(invoices.map((invoice) => [invoice.id, invoice]))
  return ({ sourceType, sourceId }) =>
    sourceType === 'expenseReflection'
      ? { expense: expenseOf.get(sourceId ?? '') }
      : { invoice: invoiceOf.get(sourceId ?? '') }
}

/** Entries that say something else than their documents, and that nobody has reversed since. */
export function findDrifted<Entry extends CashBookEntry>(
  entries: readonly Entry[],
  sources: CashSources,
): Entry[] {
  const sourceOf = findCashSource(sources)
  const reversed = new Set(entries.flatMap(({ reversalOfId }) => reversalOfId ?? []))
  return entries.filter((entry) => !reversed.has(entry.id) && hasDrifted(entry, sourceOf(entry)))
}

/**
 * What the document of a reversed entry says now, as an entry of its own, on the day of the reversal; undefined where
 * no cash moved.
 */
export function rebookReflection(
  reversed: CashBookEntry,
  source: CashSource,
  { entries, registers, currentUid, now }: Context,
): CashBookEntry | undefined {
  const movement = movementNow(reversed, source)
  const register = registers.find(({ id }) => id === movement?.registerId)
  const { sourceType, sourceId } = reversed
  if (!movement || !register || sourceType === 'native' || !sourceId) return undefined
  const belegNr = nextBelegNr(entries, register.id)
  const openDay = dayOf(now)
  const today = { ...movement, entryDate: openDay, openDay }
  return newReflection({ sourceType, sourceId }, today, {
    register,
    belegNr,
    currentUid,
    now,
    correctsId: reversed.id,
  })
}
