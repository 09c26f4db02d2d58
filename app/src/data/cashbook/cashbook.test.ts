/*
 * Runs the cash book through its public functions with a fixed clock, one user and one till that
 * starts at 0. Most books are written by createCashEntry from short text lines, so they have
 * passed the same checks as real input. Functions return new lists and leave the old ones alone,
 * which lets one book serve several expectations in a test. Where toBe compares lists, it checks
 * that the very same array comes back when nothing had to change.
 */
import { describe, expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { settleCreditNote } from '@/data/invoices'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { CashRegister } from '@/data/records/cashRegisters'
import type { Expense } from '@/data/records/expenses'
import type { FiscalYear } from '@/data/records/fiscalYears'
import { type Invoice, invoices } from '@/data/records/invoices'
import readEntry from '@/data/records/readers/cashBookEntries'
import * as rules from '.'

/**
 * With nothing in the till at first, money has to be booked in before a test can spend it.
 */
const register: CashRegister = {
  id: 'till',
  name: 'Hauptkasse',
  openingBalance: 0,
  openingBalanceDate: '2026-01-01',
  currency: 'EUR',
  status: 'active',
}
/**
 * Later than the days of the booked entries, so a reversal dated today comes after them.
 */
const now = '2026-03-10T12:00:00.000Z'
const of = (id: string) => ({ now, id, currentUid: 'me', register })

/** Writes one entry after the other, such as "deposit 100 2026-01-05" or "income 100 2026-01-05 19". */
function book(...lines: string[]): readonly CashBookEntry[] {
  // Ids follow the place of the line: the first becomes e1, the second e2. All share one
  // createdAt, and a refused line throws out of book itself.
  return lines.reduce<readonly CashBookEntry[]>((entries, line, index) => {
    const [type, amount, entryDate = '', vat] = line.split(' ')
    const input = {
      type: type as CashBookEntry['type'],
      amountGross: Number(amount),
      entryDate,
      description: line,
      ...(vat && { vatRate: Number(vat) }),
    }
    return rules.createCashEntry(entries, input, of(`e${index + 1}`)).entries
  }, [])
}
/**
 * Pairs of number and balance in the order of the ledger, which is by day and not by number.
 */
const balances = (entries: readonly CashBookEntry[]) =>
  rules.cashLedger(register, entries).map(({ belegNr, runningBalance }) => [belegNr, runningBalance])

describe('entries', () => {
  it('keeps each day above nothing, money in before money out', () => {
    // The expense was written last but belongs to the first day: 100 - 30.1 = 69.9, and only then
    // 69.9 + 100 = 169.9.
    const entries = book('deposit 100 2026-01-05', 'income 100 2026-02-01 19', 'expense 30.1 2026-01-05')
    expect(balances(entries)).toEqual([
      [1, 100],
      [3, 69.9],
      [2, 169.9],
    ])
    // 100 / 1.19 rounds to 84.03, and the VAT is the rest, 15.97.
    expect(entries[1]).toMatchObject({ netAmount: 84.03, vatAmount: 15.97, direction: 'in' })
    // By day the expense comes first, so the till would stand at -30 before the deposit arrives,
    // although it ends at 70.
    expect(() => book('deposit 100 2026-01-05', 'expense 30 2026-01-04')).toThrow('at some point')
    const change = (id: string, patch: Partial<CashBookEntry>) =>
      rules.updateCashEntry(entries, id, patch, { now, register })
    expect(() => change('e3', { entryDate: '2026-01-04' })).toThrow('at some point')
    // Without the deposit of that day the expense would have had no money.
    expect(() => change('e1', { entryDate: '2026-01-06' })).toThrow('at some point')
    // A deposit isn't taxed, so changing the type also has to clear the VAT that was worked out
    // for the income.
    expect(change('e2', { type: 'deposit' })[1]).toMatchObject({
      netAmount: null,
      vatAmount: null,
      vatRate: null,
    })
  })

  it('remembers what an edited entry said before', () => {
    const edit = (entries: readonly CashBookEntry[], patch: Partial<CashBookEntry>) =>
      rules.updateCashEntry(entries, 'e2', patch, { now, currentUid: 'me', register })
    // A note leaves no trace: the only event is still the one from creation.
    const noted = edit(book('deposit 100 2026-01-05', 'expense 10 2026-01-05'), { userNotes: 'Trinkgeld' })
    expect(noted[1]?.statusEvents).toHaveLength(1)
    // Two edits make two events, each with the values just before it. The direction turned from
    // out to in as well but isn't listed, and toMatchObject would fail on an additional array
    // element.
    const [, entry] = edit(edit(noted, { type: 'income', amountGross: 12 }), { amountGross: 15 })
    expect(entry?.statusEvents.slice(1)).toMatchObject([
      {
        at: now,
        byUid: 'me',
        action: 'edited',
        changes: [
          { field: 'type', from: 'expense', to: 'income' },
          { field: 'amountGross', from: 10, to: 12 },
        ],
      },
      { changes: [{ field: 'amountGross', from: 12, to: 15 }] },
    ])
    // Both types take money out, yet the trail shows the direction going from "out" to null: once
    // the entry is no transfer, its direction follows from the type.
    const [, moved] = edit(edit(noted, { type: 'transfer', direction: 'out' }), { type: 'withdrawal' })
    expect(moved?.statusEvents.at(-1)).toMatchObject({
      changes: [
        { field: 'type', from: 'transfer', to: 'withdrawal' },
        { field: 'direction', from: 'out', to: null },
      ],
    })
  })

  it('lets money into a till that lacks some', () => {
    // Leaves out the deposit after booking, which gives a till at -100 that createCashEntry itself
    // would have refused to produce.
    const [spent] = book('deposit 100 2026-01-05', 'expense 100 2026-01-05').slice(1)
    const { entries } = rules.createCashEntry(
      spent ? [spent] : [],
      { type: 'deposit', amountGross: 40, entryDate: '2026-01-06', description: '' },
      of('late'),
    )
    // -100 + 40 = -60 is still below 0 but no lower than before, so it is accepted. It gets number
    // 1, which is free because only number 2 is in the book.
    expect(balances(entries).at(-1)).toEqual([1, -60])
  })

  it('takes an entry back by its opposite, once', () => {
    const entries = book('income 100 2026-01-05 19')
    // The amount stays positive and the direction turns round, while net and VAT change their
    // sign, so that the taxes of both entries add up to 0.
    const { entries: after, reversal } = rules.reverseCashEntry(entries, 'e1', { ...of('r'), reason: 'typo' })
    expect(reversal).toMatchObject({
      belegNr: 2,
      entryDate: '2026-03-10',
      direction: 'out',
      amountGross: 100,
      netAmount: -84.03,
      vatAmount: -15.97,
      reversalOfId: 'e1',
      reversalReason: 'typo',
    })
    // Answers undefined when nothing is thrown, so a missing refusal fails the comparison as well.
    const codeOf = (work: () => unknown) => {
      try {
        work()
      } catch (error) {
        return (error as rules.CashBookError).code
      }
    }
    expect(codeOf(() => rules.reverseCashEntry(after, 'r', of('x')))).toBe('cashEntry.reverseOfReversal')
    expect(codeOf(() => rules.reverseCashEntry(after, 'e1', of('x')))).toBe('cashEntry.reversedTwice')
    expect(codeOf(() => rules.reverseCashEntry(after, '?', of('x')))).toBe('cashEntry.reverseMissing')
    // Taking back 100 when 50 has already been withdrawn would leave -50.
    const spent = book('income 100 2026-01-05', 'withdrawal 50 2026-01-06')
    expect(codeOf(() => rules.reverseCashEntry(spent, 'e1', of('x')))).toBe('cashEntry.negativeBalance')
  })

  it('closes entries after 60 days, at the same time on each device', () => {
    const entries = book('deposit 100 2026-01-05')
    // Works on the unlocked book each time, so the two moments don't build on each other.
    const lock = (at: string) => rules.lockOldEntries(entries, { now: at, currentUid: 'me' })
    // The entry was written on 10 March, and 60 days later is 9 May. One hour before midnight in
    // UTC it is still open, even where the local calendar already says 9 May.
    expect(lock('2026-05-08T23:00:00.000Z')).toBe(entries)
    // Although this runs on 1 June, the lock carries the moment it fell due. Devices that get to
    // it at different times therefore write the same value.
    const locked = lock('2026-06-01T00:00:00.000Z')
    // From when it was written down, which was after its day.
    expect(locked[0]).toMatchObject({ immutableSince: '2026-05-09T00:00:00.000Z', festgeschrieben: true })
    const change = (patch: object) => rules.updateCashEntry(locked, 'e1', patch, { now })
    expect(() => change({ description: 'x' })).toThrow('"description" is read-only')
    // Notes remain open after locking, unlike the description.
    expect(change({ userNotes: 'x' })[0]?.userNotes).toBe('x')
  })

  it('takes nothing more into days that were closed, but always into today', () => {
    const [early, late] = book('deposit 100 2026-01-05', 'expense 10 2026-01-31') as [
      CashBookEntry,
      CashBookEntry,
    ]
    // Only the later entry is locked, yet it closes the days before it for the whole till,
    // including that of the open first entry.
    const entries = [early, rules.lockCashEntry(late, now, 'me')]
    const add = (entryDate: string, lockedYears: FiscalYear[] = []) =>
      rules.createCashEntry(
        entries,
        { type: 'expense', amountGross: 1, entryDate, description: '' },
        { ...of('new'), lockedYears },
      )
    expect(() => add('2026-01-20')).toThrow('closed up to 2026-01-31')
    // Moving an open entry within closed days is refused, while changing its description below is
    // fine, because its day stays the same.
    expect(() => rules.updateCashEntry(entries, 'e1', { entryDate: '2026-01-04' }, { now })).toThrow('closed')
    expect(rules.updateCashEntry(entries, 'e1', { description: 'x' }, { now })[0]?.description).toBe('x')
    const year = { id: 'y', start: '2025-03-01', end: '2026-02-28', closedAt: now }
    // Of several closings the latest counts: the end of the year on 28 February outranks the
    // locked entry of 31 January. Without the year, 1 February is open again.
    expect(() => add('2026-02-01', [year])).toThrow('closed up to 2026-02-28')
    expect(add('2026-02-01').entry.entryDate).toBe('2026-02-01')
    // A locked entry of today doesn't close today.
    const today = { ...late, entryDate: '2026-03-10', immutableSince: now }
    expect(rules.isDayClosed('2026-03-10', rules.closingOf(register, [today]), now)).toBe(false)
    // The sheet of a month ends after its last entry.
    const sheet = { ...register, closedUntil: '2026-02-28' }
    // The last locked entry is of 31 January, so 20 February is closed by closedUntil alone.
    expect(rules.isDayClosed('2026-02-20', rules.closingOf(sheet, entries), now)).toBe(true)
  })
})

describe('numbers given twice', () => {
  it('leaves them to the earlier entry, and to locked ones', () => {
    // The times are single digits because only their order matters.
    const entry = (id: string, belegNr: number, createdAt: string, festgeschrieben = false) =>
      ({ ...book('deposit 1 2026-01-05')[0], id, belegNr, createdAt, festgeschrieben }) as CashBookEntry
    const numbers = (list: readonly CashBookEntry[]) =>
      Object.fromEntries(rules.renumberDoubled(list).map(({ id, belegNr }) => [id, belegNr]))
    const here = [entry('a', 1, '1'), entry('b', 2, '3'), entry('c', 3, '5')]
    const there = [entry('d', 2, '2'), entry('e', 3, '4')]
    // Number 2 stays with d, written before b, and 3 with e, written before c. The two that lose
    // theirs take the next free numbers, 4 and 5, in the order they were written.
    const settled = { a: 1, d: 2, e: 3, b: 4, c: 5 }
    expect(numbers([...here, ...there])).toEqual(settled)
    // The order of the list must not matter, or two devices that merge the same entries would end
    // with different numbers.
    expect(numbers([...there, ...here])).toEqual(settled)
    // Being locked outweighs being earlier, since a locked entry can't change its number any more.
    expect(numbers([entry('late', 1, '9', true), entry('early', 1, '1')])).toEqual({ late: 1, early: 2 })
    expect(rules.renumberDoubled(here)).toBe(here)
  })
})

describe('documents paid in cash', () => {
  const context = { registers: [register], currentUid: 'me', now }
  const expense: Expense = {
    id: 'x',
    uid: 'me',
    vendor: 'Bäcker',
    amountEur: 12.5,
    occurredAt: '2026-03-01',
    paymentMethod: 'cash',
    cashRegisterId: 'till',
  }
  const invoice: Invoice = {
    id: 'i',
    customerSnapshot: { name: 'Grünspan' },
    cashPayment: { registerId: 'till', paidAt: '2026-03-02', amount: 119 },
  }
  // Each call passes the complete sources: a reflection whose source isn't in them is taken out
  // unless it is locked or reversed.
  const reconcile = (
    entries: readonly CashBookEntry[],
    expenses: readonly Expense[],
    invoices: readonly Invoice[] = [],
  ) => rules.reconcileCashReflections(entries, { ...context, expenses, invoices })

  it('pays nothing out for a credit note that another device has set off', () => {
    const note: Invoice = { id: 'n', status: 'sent', isCreditNote: true, total: -119 }
    // Both versions start from the same unsettled note, as on two devices that haven't heard of
    // each other.
    const mine = settleCreditNote(note, { kind: 'refund', registerId: 'till' })
    const theirs = settleCreditNote(note, { kind: 'offset' })
    const { record } = mergeVersions(invoices, { common: note, mine, theirs })
    // The refund alone gives one cash entry, which shows that the 0 after merging comes from the
    // merge and not from a note that was never paid in cash.
    expect([mine, record as Invoice].map((settled) => reconcile([], [], [settled]).length)).toEqual([1, 0])
  })

  it('follows them until their entry is locked or reversed', () => {
    const entries = reconcile(book('deposit 100 2026-01-01'), [expense], [invoice])
    expect(entries.slice(1)).toMatchObject([
      {
        belegNr: 2,
        description: 'Barausgabe — Bäcker',
        amountGross: 12.5,
        direction: 'out',
        netAmount: null,
      },
      { belegNr: 3, description: 'Bareinnahme — Grünspan', amountGross: 119, direction: 'in' },
    ])
    // Nothing new in the sources has to mean the same array, or each run would look like a change.
    expect(reconcile(entries, [expense], [invoice])).toBe(entries)
    // A different wording alone is no reason to rewrite a reflection.
    const byOlderApp = entries.map((entry) => ({ ...entry, description: 'Ausgabe' }))
    expect(reconcile(byOlderApp, [expense], [invoice])).toBe(byOlderApp)
    const dearer = { ...expense, amountEur: 20 }
    // An open reflection is corrected in place and keeps its number.
    expect(reconcile(entries, [dearer], [invoice])[1]).toMatchObject({ belegNr: 2, amountGross: 20 })
    // Paid by bank, the expense has no place in the till: the deposit and the invoice remain.
    expect(reconcile(entries, [{ ...expense, paymentMethod: 'bank' }], [invoice])).toHaveLength(2)
    expect(reconcile(entries, [])).toHaveLength(1)

    const locked = entries.map((entry) => rules.lockCashEntry(entry, now, 'me'))
    // Neither the higher price nor the missing invoice touches entries that are locked.
    expect(reconcile(locked, [dearer])).toBe(locked)
    const [, old] = locked as [CashBookEntry, CashBookEntry]
    expect(rules.hasDrifted(old, { expense })).toBe(false)
    expect(rules.hasDrifted(old, { expense: dearer })).toBe(true)
    const { entries: reversed } = rules.reverseCashEntry(locked, old.id, of('r'))
    const sources = { expenses: [dearer], invoices: [invoice] }
    // Once reversed, the old entry no longer counts as drifted.
    expect([locked, reversed].map((all) => rules.findDrifted(all, sources))).toEqual([[old], []])
    // Reconciling doesn't book the corrected expense by itself after a reversal; that takes
    // rebookReflection.
    expect(reconcile(reversed, [dearer], [invoice])).toBe(reversed)
    const anew = rules.rebookReflection(old, { expense: dearer }, { ...context, entries: reversed })
    // Three entries and the reversal hold the numbers 1 to 4.
    expect(anew).toMatchObject({ amountGross: 20, belegNr: 5 })
    const whole = [...reversed, anew as CashBookEntry]
    expect(reconcile(whole, [dearer], [invoice])).toBe(whole)
    // On 1 March 100 - 12.5 = 87.5 in both books. On 10 March the invoice makes it 206.5, and the
    // correction adds 12.5 and takes 20, which gives 199.
    const onDays = (all: readonly CashBookEntry[]) =>
      [old.entryDate, '2026-03-10'].map((day) => rules.cashBalance(register, all, day))
    // What was locked keeps its balances: the correction counts from today on.
    expect([onDays(locked), onDays(whole)]).toEqual([
      [87.5, 206.5],
      [87.5, 199],
    ])
    const lockedAnew = rules.lockCashEntry(anew as CashBookEntry, now, 'me')
    // The new entry stands on a later day than its receipt, and that must not count as drift.
    expect(rules.hasDrifted(lockedAnew, { expense: dearer })).toBe(false)
  })

  it('notes cash of a closed day today, and leaves it there', () => {
    // The locked deposit closes everything up to 5 March, and the expense is of 1 March.
    const closed = book('deposit 100 2026-03-05').map((entry) => rules.lockCashEntry(entry, now, 'me'))
    const entries = reconcile(closed, [expense])
    expect(entries[1]).toMatchObject({ amountGross: 12.5, entryDate: '2026-03-10' })
    // A day later the entry must not move along to the new today.
    const tomorrow = { ...context, now: '2026-03-11T12:00:00.000Z', entries, invoices: [] }
    expect(rules.reconcileCashReflections(entries, { ...tomorrow, expenses: [expense] })).toBe(entries)
    const byOlderApp = entries.map((entry, place) => (place ? { ...entry, entryDate: '2026-03-01' } : entry))
    // The day is also kept in openDay, from which the reader restores it when entryDate was set
    // back to that of the receipt.
    expect(byOlderApp.map(readEntry)).toEqual(entries)
    // Without that mark, reconciling finds the closed day again and arrives at the same entry.
    const unmarked = byOlderApp.map(({ openDay: _, ...entry }) => entry)
    expect(reconcile(unmarked, [expense])).toEqual(entries)
    const locked = entries.map((entry) => rules.lockCashEntry(entry, now, 'me'))
    expect(rules.findDrifted(locked, { expenses: [expense], invoices: [] })).toEqual([])
    // Here no day is closed, so a day entered by hand gives way to that of the receipt. The id
    // from the other book fits because the same source gives the same id.
    const entered = rules.updateCashEntry(
      reconcile([], [expense]),
      entries[1]?.id ?? '',
      { entryDate: '2026-03-10' },
      { now },
    )
    expect(reconcile(entered, [expense]).map(readEntry)).toMatchObject([{ entryDate: '2026-03-01' }])
    // An entry that was open already keeps its day, too, when its receipt moves into what is closed.
    const later = reconcile(closed, [{ ...expense, occurredAt: '2026-03-08' }])
    // The entry stays on 8 March instead of jumping to today or into the closed 1 March.
    expect(reconcile(later, [expense])[1]).toMatchObject({ entryDate: '2026-03-08' })
  })

  it('writes each payment of a bill by its own day, and gives free numbers again', () => {
    const pay = (id: string, date: string) => ({ id, amount: 5, date, method: 'cash', registerId: 'till' })
    const bill = { ...expense, manualPayments: [pay('a', '2026-03-03'), pay('b', '2026-03-04')] }
    // The till is empty, yet both payments are written: reflections record what was paid and
    // aren't refused for lack of money.
    const entries = reconcile([], [bill])
    expect(entries.map(({ entryDate, belegNr }) => [entryDate, belegNr])).toEqual([
      ['2026-03-03', 1],
      ['2026-03-04', 2],
    ])
    const rest = reconcile(entries, [{ ...bill, manualPayments: [pay('b', '2026-03-04')] }])
    expect(rest).toHaveLength(1)
    // The remaining payment keeps number 2, so the gap at 1 is filled next.
    expect(rules.nextBelegNr(rest, 'till')).toBe(1)
  })
})

it('counts the till and books what is missing', () => {
  // 50 + 3 × 0.2 + 2 × 0.01 = 50.62, which is 12.50 less than the computed 63.12.
  const count = rules.buildCashCount(
    { registerId: 'till', denominations: { 50: 1, 0.2: 3, 0.01: 2 } },
    { currentUid: 'me', computedTotal: 63.12, now, id: 'c' },
  )
  expect(count).toMatchObject({ countedTotal: 50.62, difference: -12.5, countDate: '2026-03-10' })
  expect(rules.cashDifferenceCorrectionEntry(count)).toMatchObject({
    type: 'expense',
    amountGross: 12.5,
    description: 'Kassendifferenz (Fehlbetrag)',
  })
  // 0.004 rounds to 0, so there is nothing to book.
  expect(rules.cashDifferenceCorrectionEntry({ difference: 0.004, countDate: '2026-03-10' })).toBeNull()
})

it('writes the journal as German programs read it', () => {
  const entries = book('deposit 100 2026-01-05', 'expense 11.9 2026-02-05 19')
  // The deposit of January isn't printed but counts in the balance: 100 - 11.90 = 88.10.
  const lines = rules.buildKassenbuchCsv(register, entries, { from: '2026-02-01' }).split('\r\n')
  expect(lines).toEqual([
    'Beleg-Nr;Datum;Typ;Beschreibung;Gegenkonto;Einnahme;Ausgabe;USt-Satz;USt-Betrag;Saldo;Festgeschrieben',
    expect.stringMatching(
      /^2;0?5\.0?2\.2026;Barausgabe;expense 11\.9 2026-02-05 19;;;11,90;19 %;1,90;88,10;N$/,
    ),
  ])
  // An empty period gives the header alone, without a line break at its end.
  expect(rules.buildKassenbuchCsv(register, entries, { from: '2027-01-01' })).toBe(lines[0])
})
