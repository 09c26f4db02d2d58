/*
 * Makes a day brief out of an answer whose shape nobody guarantees. Single fields are read
 * directly, lists go through `rowsOf` with the readers that `columns` holds for them, and a reader
 * answers null for what it can't use. Nulls are dropped at the level of cells, rows and the whole
 * brief, so what is left says something.
 */
import { readTime, timeText } from '@common/wallTime'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { readAiDate, readShortText } from './values'

export type BriefFields = Partial<Omit<ShootDayBrief, 'id' | 'source'>>

const text = readShortText(500)
const flag = (value: unknown) => (typeof value === 'boolean' ? value : null)
const time = (value: unknown) => {
  const read = readTime(value)
  return read === null ? null : timeText(read)
}

type Columns = Readonly<Record<string, (value: unknown) => unknown>>
const mostRows = 50

/** Rows that say something, each with an id of its own. */
function rowsOf<Row>(list: unknown, columns: Columns): Row[] {
  const rows = Array.isArray(list) ? list.slice(0, mostRows) : []
  return rows.flatMap((row) => {
    // Null alone means missing: an `indoor` or `important` of false stays in the row.
    const fields = Object.entries(columns).flatMap(([name, read]) => {
      const value = read(ownValue(row, name))
      return value === null ? [] : [[name, value]]
    })
    // A row without one readable cell is dropped before it gets an id, which would otherwise make
    // it look filled.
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
  // Whatever they are asked for, some models answer notes as plain texts.
  const notes = [answer.customInfos ?? answer.notes ?? []].flat()
  // `customInfos` goes before `notes`, and a single value counts as a list of one: notes of "Bring
  // boots" become [{ text: "Bring boots" }], which `rowsOf` can read like the others.
  const customInfos = notes.map((note) => (typeof note === 'string' ? { text: note } : note))
  const rows = { ...answer, customInfos }
  const brief = {
    title: text(answer.title),
    date: readAiDate(answer.date),
    crewCall: time(answer.crewCall),
    ...Object.fromEntries(
      Object.entries(columns).map(([name, of]) => {
        const found = rowsOf(ownValue(rows, name), of)
        // An empty list becomes null, so that the filter below drops it and a brief of empty lists
        // alone ends as null.
        return [name, found.length ? found : null]
      }),
    ),
  }
  const known = Object.entries(brief).filter(([, value]) => value !== null)
  return known.length ? Object.fromEntries(known) : null
}
