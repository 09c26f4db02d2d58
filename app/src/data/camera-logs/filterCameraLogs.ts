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

/** The takes that fit all of it; the very same list where nothing is asked. Days are found as `locale` words them. */
export function filterCameraLogs(
  rows: CameraLogRow[],
  { query, day, camera, onlyCircled }: CameraLogFilter,
  locale: string,
): CameraLogRow[] {
  const words = query.toLowerCase().split(/\s+/).filter(Boolean)
  if (!words.length && !day && !camera && !onlyCircled) return rows
  const days = new Map<string, string>()
  const wordsOfDay = (date = '') => {
    const text =
      days.get(date) ?? [date, formatDate(date), formatPeriodInWords(date, date, locale)].join('\n')
    days.set(date, text)
    return text
  }
  return rows.filter((row) => {
    if (onlyCircled && !row.circled) return false
    if (day && row.date !== day) return false
    if (camera && cameraKey(row.camera) !== camera) return false
    if (!words.length) return true
    const said = cameraLogColumns
      .map(({ id }) => {
        if (id === 'circled') return ''
        return id === 'date' ? wordsOfDay(row.date) : row[id]
      })
      .join('\n')
      .toLowerCase()
    return words.every((word) => said.includes(word))
  })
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
