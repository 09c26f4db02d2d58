import { roundMoney } from '@common/money'
import {
  type HourTerms,
  isPayOfDay,
  type PayKind,
  type PayLine,
  payFactors,
  type splitPay,
} from '@/data/time-tracking'

/** What a customer is charged for somebody's work. */
export interface ChargedRate {
  /** How many times their pay. */
  factor: number
  /** What a day costs, where an order says it. */
  day?: number
  /** What the order says of the hours of a day. */
  terms?: HourTerms | undefined
  /** What an hour of such a day pays. */
  paidHour?: number
  /** What an hour costs from which overtime and surcharges are reckoned, where the order says it. */
  hour?: number | undefined
}

export const asPaid: ChargedRate = { factor: 1 }

/** A line of pay at the price of the customer, with what the person gets for it. */
export type ChargedLine = PayLine & { pays: readonly PayLine[] }

const reckonedByHour: readonly PayKind[] = [
  'overtime',
  'beyondCap',
  'dailyTier',
  'weeklyTier',
  'night',
  'nightOvertime',
  'saturday',
  'sunday',
  'sixthDay',
  'holiday',
  'mealPenalty',
]

function chargedLine(line: PayLine, { factor, day, terms, hour }: ChargedRate): PayLine {
  const { kind, hours, price, amount: paid } = line
  // A weekly rate pays less for each of six days. Their customer has bought days.
  if (line.share === 'week' && day && price) {
    const { share: _, ...ofDay } = line
    return { ...ofDay, price: day, amount: roundMoney((day * paid) / price) }
  }
  const isByHour = !!hour && !!price && !!paid && reckonedByHour.includes(kind)
  const named = isByHour ? terms?.percents[kind] : undefined
  // A public holiday may pay some of its hours more than others: its amount is no product.
  if (isByHour && hours && (kind !== 'holiday' || named !== undefined)) {
    const percent = named ?? line.percent
    const priced = { ...line, price: hour, ...(percent !== undefined && { percent }) }
    const factors = payFactors(priced)
    return { ...priced, amount: roundMoney(factors.quantity * factors.price) }
  }
  const times = isByHour ? hour / price : factor
  if (times === 1) return line
  return {
    ...line,
    amount: roundMoney(paid * times),
    ...(price !== undefined && { price: roundMoney(price * times, 4) }),
  }
}

/** The hours of these kinds that are paid. */
export const hoursOf = (pay: readonly PayLine[], ...kinds: PayKind[]): number =>
  pay.reduce((sum, line) => sum + (kinds.includes(line.kind) && line.amount ? (line.hours ?? 0) : 0), 0)

/**
 * The surcharge for overtime has lines of its own where the timesheet pays one, too. Where that pays none, or not for all of
 * the hours, their price has it.
 */
function withOvertimeSurcharge(rate: ChargedRate, payOfDay: readonly PayLine[]): ChargedRate {
  const { terms } = rate
  const percent = terms?.percents.dailyTier
  const isPaid = roundMoney(hoursOf(payOfDay, 'overtime') - hoursOf(payOfDay, 'dailyTier')) <= 0
  if (!terms || !percent || isPaid) return rate
  const percents = { ...terms.percents, overtime: 100 + percent, dailyTier: 0, weeklyTier: 0 }
  return { ...rate, terms: { ...terms, percents } }
}

/** Whoever is paid by the hour gets plain hours with the day that the customer has bought as overtime. */
function withinDay(line: PayLine, payOfDay: readonly PayLine[], { terms }: ChargedRate): PayLine {
  const hasOvertime = payOfDay.some(({ kind, isUnpaid }) => kind === 'overtime' && isUnpaid)
  const all = hoursOf(payOfDay, 'hours')
  if (line.kind !== 'hours' || !hasOvertime || !terms || all <= terms.hours) return line
  const part = terms.hours / all
  return { ...line, hours: (line.hours ?? 0) * part, amount: roundMoney(line.amount * part) }
}

const sumOf = (pay: readonly { amount: number }[]): number => pay.reduce((sum, { amount }) => sum + amount, 0)

/** Hours that somebody adds to a day once it is billed cost its customer as much more as all that came on top of it. */
function rateOfDifference(rate: ChargedRate, payOfDay: readonly PayLine[]): ChargedRate {
  const onTop = payOfDay.filter((line) => !isPayOfDay(line))
  const paid = sumOf(onTop)
  return paid ? { factor: sumOf(onTop.map((line) => chargedLine(line, rate))) / paid } : rate
}

/** Whether a line is this one, or what is left of it. */
const isPartOf =
  (whole: PayLine) =>
  ({ kind, from, upTo, percent }: PayLine): boolean =>
    kind === whole.kind && from === whole.from && upTo === whole.upTo && percent === whole.percent

/**
 * The `work` that is open of a day as its customer is charged for it. Whoever buys a whole day has all of its hours, also those
 * that the person is paid as overtime: `within`.
 */
export function chargedWork(
  work: readonly PayLine[],
  { within, others }: ReturnType<typeof splitPay>,
  rateOfDay: ChargedRate,
): ChargedLine[] {
  const rate = withOvertimeSurcharge(rateOfDay, others)
  const isWholeDay = work.some(isPayOfDay)
  const isPaidByHour = work.some(({ kind }) => kind === 'hours')
  const charged = (line: PayLine): PayLine => {
    if (line.kind === 'difference') return chargedLine(line, rateOfDifference(rate, others))
    if (!isWholeDay || !within.some(isPartOf(line))) return chargedLine(withinDay(line, others, rate), rate)
    return isPaidByHour && line.kind === 'overtime'
      ? chargedLine({ ...line, kind: 'hours' }, rate)
      : { ...line, amount: 0 }
  }
  const lines = work.map((line): ChargedLine => ({ ...charged(line), pays: [line] }))
  // What costs the customer nothing is billed with the rest of the day: it would stay open for ever.
  const isFree = ({ amount, pays }: ChargedLine) => !amount && sumOf(pays) > 0
  const free = lines.filter(isFree).flatMap(({ pays }) => pays)
  const first = lines.find(({ amount }) => amount)
  if (!free.length || !first) return lines
  return lines
    .filter((line) => !isFree(line))
    .map((line) => (line === first ? { ...line, pays: [...line.pays, ...free] } : line))
}
