import { dayNumber } from '@common/wallTime'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { currencyCode } from '@/shared/utils/parseAmount'
import { nowIso } from '@/shared/utils/plain'

/** The seed for somebody who is not signed in. */
const localSeed = 'local'
const currentPrefix = 'k1:'
const localPrefix = 'k0:'

const letters: Readonly<Record<string, string>> = { Ä: 'AE', Ö: 'OE', Ü: 'UE', ẞ: 'SS', ß: 'SS' }
const missing = ['NONREF', 'NOTPROVIDED']

/** What stays the same of a text, however a bank breaks its lines. */
export function canonicalText(text: string | null | undefined): string {
  if (!text) return ''
  // Most texts have none of these letters: the long way takes several times as long.
  const plain = /^[\x20-\x7e]*$/.test(text)
    ? text.toUpperCase().replace(/[^A-Z0-9]+/g, '')
    : text
        .normalize('NFC')
        .toUpperCase()
        .replace(/[ÄÖÜẞß]/g, (letter) => letters[letter] ?? letter)
        .normalize('NFKD')
        .replace(/[^\p{L}\p{N}]/gu, '')
  return missing.includes(plain) ? '' : plain
}

export type HashedFields = Pick<
  BankTransaction,
  | 'accountId'
  | 'bookingDate'
  | 'amount'
  | 'currency'
  | 'counterparty'
  | 'counterpartyIban'
  | 'purposeText'
  | 'endToEndId'
>

/** The same statement line has the same hash on each device of a person, and another one for everybody else. */
export async function canonicalDedup(line: HashedFields, userSeed: string): Promise<string> {
  if (!userSeed) throw new Error('canonicalDedup: userSeed is required (audit A11 per-user salt)')
  const {
    accountId,
    bookingDate,
    amount,
    currency,
    counterparty,
    counterpartyIban,
    purposeText,
    endToEndId,
  } = line
  const text = [
    userSeed,
    accountId,
    bookingDate,
    Number(amount).toFixed(2),
    String(currency).toUpperCase(),
    ...[counterparty, counterpartyIban, purposeText, endToEndId].map(canonicalText),
  ].join('|')
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text)))
  return `${userSeed === localSeed ? localPrefix : currentPrefix}${btoa(String.fromCharCode(...digest))}`
}

/** An older version kept the "€" of a statement, with which no payment finds its document. */
const hasCurrencySign = ({ currency }: BankTransaction) => currencyCode(currency) !== currency

const halfYear = 183

/** An older version took a year too early where a connected bank had booked a payment in the month after its value date. */
function bookedOn({ source, bookingDate, valueDate }: BankTransaction): string {
  const isTooEarly = source === 'sync' && dayNumber(valueDate) - dayNumber(bookingDate) > halfYear
  return isTooEarly ? `${Number(bookingDate.slice(0, 4)) + 1}${bookingDate.slice(4)}` : bookingDate
}

/** Gives lines that were written before somebody signed in, or by an older version, the hash of this person. */
export async function backfillDedupHashes<Rows extends readonly BankTransaction[]>(
  rows: Rows,
  userSeed: string | null | undefined,
  { now = nowIso() }: { now?: string } = {},
): Promise<{ rows: Rows | BankTransaction[]; changed: BankTransaction[] }> {
  const isOld = (row: BankTransaction) =>
    hasCurrencySign(row) ||
    bookedOn(row) !== row.bookingDate ||
    (userSeed !== localSeed && !row.dedupHash?.startsWith(currentPrefix))
  const old = userSeed && Array.isArray(rows) ? rows.filter(isOld) : []
  if (!userSeed || !old.length) return { rows, changed: [] }
  const changed = await Promise.all(
    old.map(async (row) => {
      const renewed = {
        ...row,
        bookingDate: bookedOn(row),
        currency: currencyCode(row.currency),
        updatedAt: now,
      }
      return { ...renewed, dedupHash: await canonicalDedup(renewed, userSeed) }
    }),
  )
  const byId = new Map(changed.map((row) => [row.id, row]))
  return { rows: rows.map((row) => byId.get(row.id) ?? row), changed }
}
