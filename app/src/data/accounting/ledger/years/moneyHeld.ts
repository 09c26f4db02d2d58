import { roundMoney } from '@common/money'
import { type CashSources, documentDayOf, findCashSource } from '@/data/cashbook'
import type { BankAccount } from '@/data/records/bankAccounts'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { CashRegister } from '@/data/records/cashRegisters'

interface MoneySources extends CashSources {
  bankAccounts: readonly BankAccount[]
  bankTransactions?: readonly BankTransaction[]
  cashRegisters: readonly CashRegister[]
  cashBookEntries?: readonly CashBookEntry[]
}

interface Moved {
  place: string
  day: string
  amount: number
}

/** Null where the first balance of one of them is missing or later: then nobody here knows how much there was. */
function heldIn(
  places: readonly Pick<CashRegister, 'id' | 'openingBalance' | 'openingBalanceDate'>[],
  moves: readonly Moved[],
  day: string,
): number | null {
  if (!places.length || places.some((place) => place.openingBalanceDate > day)) return null
  const ids = new Set(places.map(({ id }) => id))
  const moved = moves.filter((move) => ids.has(move.place) && move.day < day)
  return roundMoney(
    places.reduce((sum, { openingBalance }) => sum + openingBalance, 0) +
      moved.reduce((sum, { amount }) => sum + amount, 0),
  )
}

/** What a company had in its bank accounts and tills on the morning of a day. */
export function moneyHeldAt(
  {
    bankAccounts,
    bankTransactions = [],
    cashRegisters,
    cashBookEntries = [],
    expenses,
    invoices,
  }: MoneySources,
  day: string,
): { bank: number | null; kasse: number | null } {
  const sourceOf = findCashSource({ expenses, invoices })
  const cash = cashBookEntries.map((entry): Moved => {
    const { registerId: place, direction, amountGross, entryDate, correctsId } = entry
    // Cash that was noted late stands on a later day in its book. The journal pays the document on its own.
    const paidOn = correctsId ? documentDayOf(entry, sourceOf(entry)) : undefined
    return { place, day: paidOn ?? entryDate, amount: direction === 'in' ? amountGross : 0 - amountGross }
  })
  const isKnown = bankAccounts.every(({ currency, openingBalance }) => currency === 'EUR' && openingBalance)
  const lines = bankTransactions.map(
    ({ accountId, bookingDate, amount }): Moved => ({ place: accountId, day: bookingDate, amount }),
  )
  return {
    bank: isKnown ? heldIn(bankAccounts, lines, day) : null,
    kasse: heldIn(cashRegisters, cash, day),
  }
}
