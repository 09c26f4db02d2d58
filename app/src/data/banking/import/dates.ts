import { dayMs, toDay } from '@common/wallTime'
import { monthOfName } from '@/shared/utils/monthNames'

/** Which number of "04/03/2026" is the day. */
export type DateOrder = 'day' | 'month'

const slashes = /^(\d{1,2})\/(\d{1,2})\/(?:\d{4}|\d\d)\b/

/**
 * How a column writes its days, as the whole of it tells; null where each could be read both ways. Only between slashes is
 * there any doubt.
 */
export function dateOrderOf(texts: readonly string[]): DateOrder | null {
  const found = texts.flatMap((text) => {
    const [, first, second] = slashes.exec(text) ?? []
    return first ? [[Number(first), Number(second)] as const] : []
  })
  if (found.some(([, second]) => second > 12)) return 'month'
  // The same number twice is the same day either way.
  return found.some(([first]) => first > 12) || found.every(([first, second]) => first === second)
    ? 'day'
    : null
}

const inWords = /^(?:(\d{1,2})\.?[ -]?(\p{L}+)\.?|(\p{L}+)\.? (\d{1,2}),?)[ -](\d{4}|\d\d)\b/u

/** Year, month and day as a text names them. */
function partsOf(text: string, order: DateOrder): readonly string[] | null {
  const parted = text.replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3')
  const [, ...yearFirst] = /^(\d{4})[./-](\d\d?)[./-](\d\d?)(?!\d)/.exec(parted) ?? []
  if (yearFirst.length) return yearFirst
  const [, first = '', second = '', year] = /^(\d{1,2})[./-](\d{1,2})[./-](\d{4}|\d\d)\b/.exec(text) ?? []
  if (year) return order === 'month' && slashes.test(text) ? [year, first, second] : [year, second, first]
  const [, day, name, nameFirst = '', dayAfter = '', last] = inWords.exec(text) ?? []
  return last ? [last, String(monthOfName(name ?? nameFirst)), day ?? dayAfter] : null
}

/**
 * Reads "2.4.2026", "02.04.26", "02-04-2026", "2026-04-02 09:12", "20260402", "2026/04/02", "02/04/2026", "2 Apr 2026" and
 * "Apr 2, 2026".
 */
export function readDay(text: string, order: DateOrder = 'day'): string | null {
  const [year = '', month = '', day = ''] = partsOf(text, order) ?? []
  if (!year) return null
  const wholeYear = Number(year.length === 2 ? `20${year}` : year)
  const found = toDay(Date.UTC(wholeYear, Number(month) - 1, Number(day)) / dayMs)
  const exists = Number(found.slice(5, 7)) === Number(month) && Number(found.slice(8)) === Number(day)
  return exists ? found : null
}
