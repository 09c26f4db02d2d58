import { dayMs, toDay } from '@common/wallTime'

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

/** Reads "2.4.2026", "02.04.26", "02-04-2026", "2026-04-02 09:12", "20260402", "2026/04/02" and "02/04/2026". */
export function readDay(text: string, order: DateOrder = 'day'): string | null {
  const parted = text.replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3')
  const [, year, month = '', day = ''] = /^(\d{4})[./-](\d\d?)[./-](\d\d?)(?!\d)/.exec(parted) ?? []
  const [, first = '', second = '', last = ''] =
    /^(\d{1,2})[./-](\d{1,2})[./-](\d{4}|\d\d)\b/.exec(text) ?? []
  if (!year && !last) return null
  const isMonthFirst = order === 'month' && slashes.test(text)
  const [y, m, d] = year
    ? [Number(year), Number(month), Number(day)]
    : [
        Number(last.length === 2 ? `20${last}` : last),
        Number(isMonthFirst ? first : second),
        Number(isMonthFirst ? second : first),
      ]
  const found = toDay(Date.UTC(y, m - 1, d) / dayMs)
  return Number(found.slice(5, 7)) === m && Number(found.slice(8)) === d ? found : null
}
