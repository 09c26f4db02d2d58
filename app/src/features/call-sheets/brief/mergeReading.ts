import type { BriefFields } from '@/data/ai'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { stableId } from '@/shared/utils/stableId'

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
  /** Whether one of them read the same text: then nothing of it is news. */
  isSameText: boolean
}

const timeIn = (subject: string) => /^\d{2}:\d{2}/.exec(subject)?.[0]
const wordsIn = (subject: string) => new Set(subject.match(/[\p{L}\d]+/gu))
const sharedWords = (one: string, other: string) => {
  const others = wordsIn(other)
  return [...wordsIn(one)].filter((word) => others.has(word)).length
}

/**
 * Whether two readings of one text mean the same: "13:00 lunch" and "13:00 meal break", "bring boots" and "boots needed".
 * A name may only be shorter or longer: "Ida Falk" and "Bo Falk" are two people.
 */
function isReworded(one: string, other: string, isNote: boolean): boolean {
  if (timeIn(one) || timeIn(other)) return timeIn(one) === timeIn(other)
  const shared = sharedWords(one, other)
  const shorter = Math.min(wordsIn(one).size, wordsIn(other).size)
  return shared > 0 && shared >= (isNote ? shorter / 2 : shorter)
}

/** The rows of `left` that no earlier reading has named: what each of them had, and this one seems to miss, is worded otherwise. */
function newsAmong(left: readonly Row[], found: readonly Row[], { subjects, isSameText }: Earlier): Row[] {
  const named = new Set(found.map(subjectOf))
  const missing = isSameText ? [...subjects].filter((subject) => !named.has(subject)) : []
  const news = left.filter((row) => !subjects.has(subjectOf(row)))
  for (const known of missing) {
    const [reworded] = news
      .filter((row) => isReworded(known, subjectOf(row), !!row.text))
      .toSorted((one, other) => sharedWords(known, subjectOf(other)) - sharedWords(known, subjectOf(one)))
    if (reworded) news.splice(news.indexOf(reworded), 1)
  }
  return news
}

/**
 * Rows stay as somebody has typed them, get what they lack, and are followed by new ones. Each takes one row of the reading:
 * two pick-ups at seven are two. Rows that nobody has touched since they were read follow a revised sheet.
 */
function mergeRows(rows: readonly Row[], found: readonly Row[], earlier: Earlier): Row[] {
  const { subjects, words } = earlier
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
  return [...moved, ...newsAmong(left, found, earlier)]
}

const rowsOf = (found: BriefFields, list: (typeof lists)[number]) =>
  (found[list] ?? []) as unknown as readonly Row[]

/** How a brief remembers the rows of a reading: by what they are about, and by all that they say. */
const notesOf = (found: BriefFields): string[] =>
  lists.flatMap((list) =>
    rowsOf(found, list).flatMap((row) => [`${list} ${subjectOf(row)}`, `${list}: ${wordsOf(row)}`]),
  )

/** Adds to a brief what was read of the text of its call sheet. Nothing that somebody has typed is replaced. */
export function mergeReading(brief: ShootDayBrief, found: BriefFields, text: string): ShootDayBrief {
  const textNote = `text ${stableId(text)}`
  const earlier = brief.readRows ?? []
  const notedAs = (start: string) =>
    new Set(earlier.flatMap((note) => (note.startsWith(start) ? [note.slice(start.length)] : [])))
  const readRows = [...new Set([...earlier, textNote, ...notesOf(found)])]
  const merged: Record<string, unknown> = { ...brief, readRows }
  for (const name of heads) if (isEmpty(brief[name]) && found[name]) merged[name] = found[name]
  for (const list of lists) {
    const before = {
      subjects: notedAs(`${list} `),
      words: notedAs(`${list}: `),
      isSameText: earlier.includes(textNote),
    }
    merged[list] = mergeRows(brief[list] as unknown as Row[], rowsOf(found, list), before)
  }
  return merged as unknown as ShootDayBrief
}
