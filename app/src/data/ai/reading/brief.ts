import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { readAiDate, readShortText } from './values'

export type BriefFields = Partial<Omit<ShootDayBrief, 'id' | 'source'>>

const text = readShortText(500)
const flag = (value: unknown) => (typeof value === 'boolean' ? value : null)
const time = (value: unknown) => {
  const [, hours = '', minutes] =
    /^(\d{1,2})[:.](\d{2})/.exec(typeof value === 'string' ? value.trim() : '') ?? []
  return minutes && Number(hours) < 24 && Number(minutes) < 60 ? `${hours.padStart(2, '0')}:${minutes}` : null
}

type Columns = Readonly<Record<string, (value: unknown) => unknown>>
const mostRows = 50

/** Rows that say something, each with an id of its own. */
function rowsOf<Row>(list: unknown, columns: Columns): Row[] {
  const rows = Array.isArray(list) ? list.slice(0, mostRows) : []
  return rows.flatMap((row) => {
    const fields = Object.entries(columns).flatMap(([name, read]) => {
      const value = read(ownValue(row, name))
      return value === null ? [] : [[name, value]]
    })
    return fields.length ? [{ ...Object.fromEntries(fields), id: generateId() } as Row] : []
  })
}

const columns = {
  locations: { name: text, address: text, notes: text, parking: text, indoor: flag },
  timeline: { time, label: text, locationName: text },
  hotels: { name: text, address: text, parking: text, breakfastStart: time },
  contacts: { name: text, role: text, phone: text },
  customInfos: { text, important: flag },
}

/** A day brief out of what a model or an assistant has read; null where it says nothing. */
export function normalizeBrief(answer: unknown): BriefFields | null {
  if (!isRecord(answer)) return null
  const notes = answer.customInfos ?? answer.notes
  const rows = { ...answer, customInfos: typeof notes === 'string' ? [{ text: notes }] : notes }
  const brief = {
    title: text(answer.title),
    date: readAiDate(answer.date),
    crewCall: time(answer.crewCall),
    ...Object.fromEntries(
      Object.entries(columns).map(([name, of]) => {
        const found = rowsOf(ownValue(rows, name), of)
        return [name, found.length ? found : null]
      }),
    ),
  }
  const known = Object.entries(brief).filter(([, value]) => value !== null)
  return known.length ? Object.fromEntries(known) : null
}
