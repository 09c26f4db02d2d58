import { roundMoney } from '@common/money'
import type { Translate } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { formatPercent } from '@/shared/utils/quantity'
import type { ExtraLine, PayKind, PayLine } from './calculator/types'
import { minutesOf } from './calculator/wholeMinutes'

/** How a page or a paper writes hours and amounts. */
export interface Figures {
  /** What somebody worked, as the clock counts it: "80:30". */
  hours: (hours: number) => string
  /** Hours that a rule names: "10" or "10.5", as in "Hour 11". */
  limit: (hours: number) => string
  /** "12.5", of kilometers or percent. */
  number: (value: number) => string
  /** "480.00" */
  money: (amount: number) => string
  /** The price of an hour, "48.00", or "53.3333" where cents would not give the amount. */
  price: (price: number) => string
}

export function figuresIn(locale: string): Figures {
  const number = numberFormat(locale, { maximumFractionDigits: 2 })
  const money = numberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 2 })
  const price = numberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 4 })
  const write = (format: Intl.NumberFormat, value: number) =>
    format.format(roundMoney(value)).replace('-', '−')
  return {
    limit: (value) => write(number, value),
    hours(value) {
      const minutes = minutesOf(value)
      const whole = Math.trunc(Math.abs(minutes) / 60)
      const rest = Math.abs(minutes % 60)
      return `${minutes < 0 ? '−' : ''}${whole}:${String(rest).padStart(2, '0')}`
    },
    number: (value) => write(number, value),
    money: (value) => write(money, value),
    price: (value) => price.format(roundMoney(value, 4)),
  }
}

interface Words {
  t: Translate
  figures: Figures
}

/** "11th hour" as page and paper call it; a band of several hours names its first and last. */
function bandName(t: Translate, { from = 0, upTo }: PayLine, figures: Figures): string {
  const first = figures.limit(from + 1)
  if (upTo === null || upTo === undefined)
    return t('timeTracking.pay.fromHour', 'From hour {first}', { first })
  if (upTo - from <= 1) return t('timeTracking.pay.hour', 'Hour {first}', { first })
  return t('timeTracking.pay.hoursTo', 'Hours {first} to {last}', { first, last: figures.limit(upTo) })
}

/** What an amount is paid for, such as "Hour 11, 25%". */
export function payLineName(line: PayLine, { t, figures }: Words): string {
  const names: Record<Exclude<PayKind, 'dailyTier' | 'weeklyTier'>, string> = {
    dayRate: t('timeTracking.pay.dayRate', 'Day rate'),
    hours: t('timeTracking.pay.hours', 'Hours'),
    travel: t('timeTracking.pay.travel', 'Travel day'),
    off: t('timeTracking.pay.off', 'Day off'),
    azv: t('timeTracking.pay.azv', 'Earned day off'),
    overtime: t('timeTracking.pay.overtime', 'Overtime'),
    beyondCap: t('timeTracking.pay.beyondCap', 'Second day'),
    night: t('timeTracking.pay.night', 'Night'),
    nightOvertime: t('timeTracking.pay.nightOvertime', 'Overtime at night'),
    saturday: t('timeTracking.pay.saturday', 'Saturday'),
    sunday: t('timeTracking.pay.sunday', 'Sunday'),
    sixthDay: t('timeTracking.pay.sixthDay', 'Sixth day'),
    holiday: t('timeTracking.pay.holiday', 'Public holiday'),
    mealPenalty: t('timeTracking.pay.mealPenalty', 'Missed break'),
    shortRest: t('timeTracking.pay.shortRest', 'Short rest'),
    production: t('timeTracking.pay.production', 'Changed by production'),
    difference: t('timeTracking.pay.difference', 'Difference to what was billed'),
  }
  const { kind, percent, from = 0, share } = line
  if (share === 'contract') return t('timeTracking.pay.share', 'Share of the lump sum')
  if (share === 'week') return t('timeTracking.pay.weekShare', 'Share of the weekly rate')
  const name =
    kind === 'dailyTier'
      ? bandName(t, line, figures)
      : kind === 'weeklyTier'
        ? t('timeTracking.pay.week', 'Week above {hours} h', { hours: figures.limit(from) })
        : names[kind]
  // A whole day is paid plain.
  const isPlain = percent === 100 && (kind === 'travel' || kind === 'off')
  return percent === undefined || isPlain
    ? name
    : t('timeTracking.pay.withPercent', '{name}, {percent}%', { name, percent: figures.number(percent) })
}

/** What the amount is made of, such as "1:30 h × 48.00"; empty where it stands for itself. */
export function payLineFactors({ hours, price = 0, percent = 100, kind }: PayLine, figures: Figures): string {
  if (kind === 'travel' || kind === 'off') return `${figures.money(price)} × ${formatPercent(percent)}`
  if (!hours) return ''
  return `${figures.hours(hours)} h × ${figures.price((price * percent) / 100)}`
}

/** Why a night has another length than its times say; empty on all other days. */
export function clockChangeName({ clockMinutes = 0 }: { clockMinutes?: number }, t: Translate): string {
  if (!clockMinutes) return ''
  return clockMinutes > 0
    ? t('timeTracking.day.clocksBack', 'The clocks went back')
    : t('timeTracking.day.clocksForward', 'The clocks went forward')
}

export function extraLineName({ kind, name }: ExtraLine, t: Translate): string {
  switch (kind) {
    case 'perDiem':
      return t('timeTracking.pay.perDiem', 'Per diem')
    case 'mileage':
      return t('timeTracking.pay.mileage', 'Kilometers')
    case 'gear':
      return name || t('timeTracking.pay.gear', 'Own gear')
    case 'catering':
      return t('timeTracking.pay.catering', 'Catering')
  }
}

export function extraLineFactors({ kind, quantity, price = 0 }: ExtraLine, figures: Figures): string {
  if (!quantity) return ''
  return `${figures.number(quantity)}${kind === 'mileage' ? ' km' : ''} × ${figures.money(price)}`
}
