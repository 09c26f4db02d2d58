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

/**
 * Rows stay as somebody has typed them, get what they lack, and are followed by new ones. Each takes one row of the reading:
 * two pick-ups at seven are two.
 */
function mergeRows(rows: readonly Row[], found: readonly Row[], earlier: ReadonlySet<string>): Row[] {
  const left = [...found]
  const completed = rows.map((row) => {
    const fitting = left.filter((read) => subjectOf(read) === subjectOf(row))
    const read = fitting.find((one) => agrees(row, one)) ?? fitting[0]
    if (!read) return row
    left.splice(left.indexOf(read), 1)
    const lacking = Object.entries(read).filter(([name, value]) => isEmpty(row[name]) && !isEmpty(value))
    return lacking.length ? { ...row, ...Object.fromEntries(lacking) } : row
  })
  return [...completed, ...left.filter((row) => !earlier.has(subjectOf(row)))]
}

const subjectsOf = (found: BriefFields): string[] =>
  lists.flatMap((list) => ((found[list] ?? []) as unknown as Row[]).map((row) => `${list} ${subjectOf(row)}`))

/** Adds to a brief what was read of its call sheet. Nothing that somebody has typed is replaced. */
export function mergeReading(brief: ShootDayBrief, found: BriefFields): ShootDayBrief {
  const earlier = brief.readRows ?? []
  const readRows = [...new Set([...earlier, ...subjectsOf(found)])]
  const merged: Record<string, unknown> = { ...brief, readRows }
  for (const name of heads) if (isEmpty(brief[name]) && found[name]) merged[name] = found[name]
  for (const list of lists) {
    const before = new Set(
      earlier.flatMap((subject) => (subject.startsWith(`${list} `) ? [subject.slice(list.length + 1)] : [])),
    )
    const rows = brief[list] as unknown as Row[]
    merged[list] = mergeRows(rows, (found[list] ?? []) as unknown as Row[], before)
  }
  return merged as unknown as ShootDayBrief
}
