/*
 * Turns a journal entry with any number of legs into rows of account and contra account. One leg
 * becomes the contra of the others: 100 and 19 on 'soll' against 119 on 'haben' give two rows,
 * both against the 'haben' account.
 */
import type { JournalEntry, JournalLeg } from '@/data/records/journalEntries'
import { isAutomatic } from './accountMap'
import { bookingRow, type DatevRow } from './bookingRow'

/** Switches off the VAT that such accounts reckon: the journal has a leg of its own for it. */
const withoutVat = '40'

/** The one leg against which all others stand. */
function counterOf(legs: readonly JournalLeg[]): JournalLeg | undefined {
  // The second of each side is fetched only to see whether the first is alone. With one leg on
  // both sides, 'haben' is the counter.
  const [onlyHaben, secondHaben] = legs.filter(({ side }) => side === 'haben')
  const [onlySoll, secondSoll] = legs.filter(({ side }) => side === 'soll')
  if (onlyHaben && !secondHaben) return onlyHaben
  if (onlySoll && !secondSoll) return onlySoll
  return legs.reduce((largest, leg) => (leg.amount > largest.amount ? leg : largest))
}

export function journalDatevRows(entry: JournalEntry): DatevRow[] {
  const { legs, date, belegfeld1, journalNo, description } = entry
  // `counterOf` relies on this: its `reduce` has no start value and would throw on an empty list.
  if (legs.length < 2) return []
  const counter = counterOf(legs)
  if (!counter) return []
  return legs
    .filter((leg) => leg !== counter && leg.accountNumber !== counter.accountNumber)
    .map(({ amount, side, accountNumber }) =>
      bookingRow({
        amount,
        side: side === 'soll' ? 'S' : 'H',
        day: date,
        text: description,
        account: accountNumber,
        contra: counter.accountNumber,
        key: isAutomatic(accountNumber) || isAutomatic(counter.accountNumber) ? withoutVat : '',
        document: belegfeld1 || (journalNo === null ? '' : String(journalNo)),
      }),
    )
}
