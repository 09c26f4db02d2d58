import { roundMoney } from '@common/money'
import type { Translate } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import type { ExtraLine } from './calculator/entryEarnings'
import type { PayKind, PayLine } from './calculator/types'

/** How a page or a paper writes hours and amounts. */
export interface Figures {
  /** "10.5" */
  hours: (hours: number) => string
  /** "480.00" */
  money: (amount: number) => string
}

export function figuresIn(locale: string): Figures {
  const hours = numberFormat(locale, { maximumFractionDigits: 2 })
  const money = numberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 2 })
  const write = (format: Intl.NumberFormat, value: number) =>
    format.format(roundMoney(value)).replace('-', '−')
  return { hours: (value) => write(hours, value), money: (value) => write(money, value) }
}

interface Words {
  t: Translate
  figures: Figures
}

/** "11th hour" as page and paper call it; a band of several hours names its first and last. */
function bandName(t: Translate, { from = 0, upTo }: PayLine, figures: Figures): string {
  const first = figures.hours(from + 1)
  if (upTo === null || upTo === undefined)
    return t('timeTracking.pay.fromHour', 'From hour {first}', { first })
  if (upTo - from <= 1) return t('timeTracking.pay.hour', 'Hour {first}', { first })
  return t('timeTracking.pay.hoursTo', 'Hours {first} to {last}', { first, last: figures.hours(upTo) })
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
  }
  const { kind, percent, from = 0 } = line
  const name =
    kind === 'dailyTier'
      ? bandName(t, line, figures)
      : kind === 'weeklyTier'
        ? t('timeTracking.pay.week', 'Week above {hours} h', { hours: figures.hours(from) })
        : names[kind]
  return percent === undefined || percent === 100
    ? name
    : t('timeTracking.pay.withPercent', '{name}, {percent}%', { name, percent: figures.hours(percent) })
}

/** What the amount is made of, such as "1.5 h × 48.00"; empty where it stands for itself. */
export function payLineFactors({ hours, price = 0, percent = 100, kind }: PayLine, figures: Figures): string {
  if (kind === 'travel' || kind === 'off') return `${figures.money(price)} × ${figures.hours(percent)} %`
  if (!hours) return ''
  return `${figures.hours(hours)} h × ${figures.money((price * percent) / 100)}`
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
  return `${figures.hours(quantity)}${kind === 'mileage' ? ' km' : ''} × ${figures.money(price)}`
}
