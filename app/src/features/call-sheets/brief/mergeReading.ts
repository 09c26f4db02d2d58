import type { BriefFields } from '@/data/ai'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'

const lists = ['locations', 'timeline', 'hotels', 'contacts', 'customInfos'] as const
const heads = ['title', 'date', 'crewCall'] as const
type Row = { id: string } & Readonly<Record<string, unknown>>

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

/** What a row is about: two readings of one sheet word the rest of it differently. A contact may be no more than a role. */
function subjectOf({ id: _, ...row }: Row): string {
  const subject = [row.time, row.name || row.label || row.text || row.address].filter(Boolean)
  const words = subject.length ? subject : Object.values(row).filter((value) => typeof value === 'string')
  return words.join(' ').toLowerCase().replace(/\s+/g, ' ').trim()
}

/** Whether a row says nothing else than what was read. */
const agrees = (row: Row, read: Row) =>
  Object.entries(read).every(([name, value]) => name === 'id' || isEmpty(row[name]) || row[name] === value)

/** All that a row says. */
const wordsOf = ({ id: _, ...row }: Row): string =>
  JSON.stringify(
    Object.entries(row)
      .filter(([, value]) => !isEmpty(value))
      .sort(),
  )

/** What earlier readings have said of a list. */
interface Earlier {
  subjects: ReadonlySet<string>
  words: ReadonlySet<string>
}

/**
 * Rows stay as somebody has typed them, get what they lack, and are followed by new ones. Each takes one row of the reading:
 * two pick-ups at seven are two. Rows that nobody has touched since they were read follow a revised sheet.
 */
function mergeRows(rows: readonly Row[], found: readonly Row[], { subjects, words }: Earlier): Row[] {
  const left = [...found]
  const take = (row: Row, isSame: (read: Row) => boolean) => {
    const fitting = left.filter(isSame)
    const read = fitting.find((one) => agrees(row, one)) ?? fitting[0]
    if (read) left.splice(left.indexOf(read), 1)
    return read
  }
  const isUntouched = (row: Row) => words.has(wordsOf(row))
  const completed = rows.map((row) => {
    const read = take(row, (one) => subjectOf(one) === subjectOf(row))
    if (!read) return { row, isFound: false }
    const news = Object.entries(read).filter(
      ([name, value]) => name !== 'id' && !isEmpty(value) && (isEmpty(row[name]) || isUntouched(row)),
    )
    return { row: { ...row, ...Object.fromEntries(news) }, isFound: true }
  })
  const withoutTime = (row: Row) => subjectOf({ ...row, time: '' })
  const moved = completed.map(({ row, isFound }) => {
    if (isFound || !row.time || !isUntouched(row)) return row
    const read = take(row, (one) => withoutTime(one) === withoutTime(row) && !subjects.has(subjectOf(one)))
    return read ? { ...row, ...read, id: row.id } : row
  })
  return [...moved, ...left.filter((row) => !subjects.has(subjectOf(row)))]
}

const rowsOf = (found: BriefFields, list: (typeof lists)[number]) =>
  (found[list] ?? []) as unknown as readonly Row[]

/** How a brief remembers the rows of a reading: by what they are about, and by all that they say. */
const notesOf = (found: BriefFields): string[] =>
  lists.flatMap((list) =>
    rowsOf(found, list).flatMap((row) => [`${list} ${subjectOf(row)}`, `${list}: ${wordsOf(row)}`]),
  )

/** Adds to a brief what was read of its call sheet. Nothing that somebody has typed is replaced. */
export function mergeReading(brief: ShootDayBrief, found: BriefFields): ShootDayBrief {
  const earlier = brief.readRows ?? []
  const notedAs = (start: string) =>
    new Set(earlier.flatMap((note) => (note.startsWith(start) ? [note.slice(start.length)] : [])))
  const readRows = [...new Set([...earlier, ...notesOf(found)])]
  const merged: Record<string, unknown> = { ...brief, readRows }
  for (const name of heads) if (isEmpty(brief[name]) && found[name]) merged[name] = found[name]
  for (const list of lists) {
    const before = { subjects: notedAs(`${list} `), words: notedAs(`${list}: `) }
    merged[list] = mergeRows(brief[list] as unknown as Row[], rowsOf(found, list), before)
  }
  return merged as unknown as ShootDayBrief
}
