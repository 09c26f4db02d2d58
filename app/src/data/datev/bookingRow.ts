import { roundMoney } from '@common/money'
import { germanAmount } from '@/shared/utils/germanAmount'
import { toDatevText, toDocumentField } from './datevText'

export interface Booking {
  /** The amount; below 0 it stands on the other side. */
  amount: number
  /** The side on which `account` is booked. */
  side: 'S' | 'H'
  account: string
  contra: string
  key?: string
  /** "YYYY-MM-DD" */
  day: string
  document: string
  text: string
}

/** One line of a batch. */
export type DatevRow = readonly string[]

const quote = (text: string) => `"${text.replaceAll('"', '""')}"`

const longestText = 60

export function bookingRow({ amount, side, account, contra, key, day, document, text }: Booking): DatevRow {
  const mark = amount < 0 ? (side === 'S' ? 'H' : 'S') : side
  return [
    germanAmount(Math.abs(roundMoney(amount))),
    quote(mark),
    'EUR',
    '',
    '',
    '',
    account,
    contra,
    key ? quote(key) : '',
    `${day.slice(8, 10)}${day.slice(5, 7)}`,
    quote(toDocumentField(document)),
    '',
    '',
    quote(toDatevText(text).slice(0, longestText)),
  ]
}
