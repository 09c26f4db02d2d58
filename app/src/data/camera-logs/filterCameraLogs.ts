import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import type { Translate } from '@/i18n'
import { formatDate, formatPeriodInWords } from '@/shared/utils/dates'
import { cameraLogColumns } from './cameraLogColumns'
import { cameraKey } from './cameraLogLogic'

export interface CameraLogFilter {
  /** Words that stand anywhere in the take. */
  query: string
  /** "YYYY-MM-DD"; empty for all. */
  day: string
  /** A camera letter; empty for all. */
  camera: string
  onlyCircled: boolean
}

export const noCameraLogFilter: CameraLogFilter = { query: '', day: '', camera: '', onlyCircled: false }

/**
 * Words that name a day of the takes count as one: apart, "3 Jan" would also find what a 35 mm lens shot on 9 January. It
 * begins with a space, or "1 Jan" would find 21 January.
 */
function joinWordsOfDay(words: readonly string[], days: readonly string[]): readonly string[] {
  for (let length = words.length; length > 1; length--) {
    for (let start = 0; start + length <= words.length; start++) {
      const name = ` ${words.slice(start, start + length).join(' ')}`
      if (days.some((day) => day.includes(name))) return words.toSpliced(start, length, name)
    }
  }
  return words
}

/** "1.12.", as papers write a day. */
const dayInNumbers = /^\d+\.\d+\./

/** The takes that fit all of it; the very same list where nothing is asked. Days are found as `locale` words them. */
export function filterCameraLogs(
  rows: CameraLogRow[],
  { query, day, camera, onlyCircled }: CameraLogFilter,
  locale: string,
): CameraLogRow[] {
  const typed = query
    .toLowerCase()
    .split(/\s+/)
    .filter(Boolean)
    .map((word) => (dayInNumbers.test(word) ? ` ${word}` : word)) // Or "1.12." would find 21.12.
  if (!typed.length && !day && !camera && !onlyCircled) return rows
  const wordsOfDay = (date = '') =>
    [date, formatDate(date), formatPeriodInWords(date, date, locale)].join('\n ').toLowerCase()
  const days = new Map(typed.length ? rows.map(({ date }) => [date, '']) : [])
  for (const date of days.keys()) days.set(date, wordsOfDay(date))
  const words = joinWordsOfDay(typed, [...days.values()])
  return rows.filter((row) => {
    if (onlyCircled && !row.circled) return false
    if (day && row.date !== day) return false
    if (camera && cameraKey(row.camera) !== camera) return false
    if (!words.length) return true
    const said = cameraLogColumns
      .map(({ id }) => {
        if (id === 'circled') return ''
        return id === 'date' ? days.get(row.date) : row[id]
      })
      .join('\n ')
      .toLowerCase()
    return words.every((word) => said.includes(word))
  })
}

/** The filter without those of its parts that would hide this take. Whoever looks at one day goes on with that of the take. */
export function keepInView(row: CameraLogRow, filter: CameraLogFilter, locale: string): CameraLogFilter {
  const { query, day, camera, onlyCircled } = filter
  const fits = (part: Partial<CameraLogFilter>) =>
    filterCameraLogs([row], { ...noCameraLogFilter, ...part }, locale).length > 0
  return {
    query: fits({ query }) ? query : '',
    day: day && (row.date ?? ''),
    camera: fits({ camera }) ? camera : '',
    onlyCircled: fits({ onlyCircled }) && onlyCircled,
  }
}

/** What a filtered report leaves out, in its head and in the name of its file. */
export const cameraLogFilterWords = (
  { query, day, camera, onlyCircled }: CameraLogFilter,
  t: Translate,
  locale: string,
): string[] =>
  [
    day && formatPeriodInWords(day, day, locale),
    camera && t('ui.tape.camera', '{letter} Cam', { letter: camera }),
    onlyCircled && t('cameraLogs.columns.circled', 'Circled'),
    query.trim(),
  ].filter((word) => typeof word === 'string' && word !== '') as string[]
