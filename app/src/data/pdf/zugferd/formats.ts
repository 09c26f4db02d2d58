import { roundMoney } from '@common/money'
import { element } from '@/shared/utils/writeXml'

export const formatZugferdAmount = (amount: number): string => roundMoney(amount).toFixed(2)

/** Rates and quantities: at most four decimals, without zeros at the end, as in "19" and "16.5". */
export const formatZugferdRate = (value: number): string => value.toFixed(4).replace(/\.?0+$/, '')

/** A price with at least two decimals, and at most four. */
export const formatZugferdPrice = (price: number): string => price.toFixed(4).replace(/0{1,2}$/, '')

/** A day as UN/EDIFACT writes it: "20260219". */
export const dateTime = (name: string, day: string | null | undefined, prefix = 'udt') =>
  element(name, [
    element(
      `${prefix}:DateTimeString`,
      /^\d{4}-\d\d-\d\d/.test(day ?? '') ? day?.slice(0, 10).replaceAll('-', '') : '',
      {
        format: '102',
      },
    ),
  ])

/** The codes of UN/ECE Recommendation 20 by the units of lines. */
const unitCodes: Readonly<Record<string, string>> = {
  pcs: 'H87',
  flat: 'LS',
  hour: 'HUR',
  percent: 'P1',
  day: 'DAY',
  sqm: 'MTK',
  m: 'MTR',
  kg: 'KGM',
  t: 'TNE',
  lfm: 'LM',
  cbm: 'MTQ',
  km: 'KMT',
  liter: 'LTR',
}

/** The code of a unit; without a unit it is one of something. */
export const unitCodeOf = (unit: string | undefined): string =>
  (unit && Object.hasOwn(unitCodes, unit) && unitCodes[unit]) || 'C62'
