import type { BriefFields } from '@/data/ai'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'

const lists = ['locations', 'timeline', 'hotels', 'contacts', 'customInfos'] as const
const heads = ['title', 'date', 'crewCall'] as const
type Row = { id: string } & Readonly<Record<string, unknown>>

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

/** What a row is about: two readings of one sheet word the rest of it differently. */
function subjectOf(row: Row): string {
  const subject = [row.time, row.name ?? row.label ?? row.text ?? row.address]
  return subject.filter(Boolean).join(' ').toLowerCase().replace(/\s+/g, ' ').trim()
}

/** Rows stay as somebody has typed them, get what they lack, and are followed by new ones. */
function mergeRows(rows: readonly Row[], found: readonly Row[], earlier: ReadonlySet<string>): Row[] {
  const bySubject = new Map(found.map((row) => [subjectOf(row), row]))
  const completed = rows.map((row) => {
    const read = bySubject.get(subjectOf(row)) ?? {}
    const lacking = Object.entries(read).filter(([name, value]) => isEmpty(row[name]) && !isEmpty(value))
    return lacking.length ? { ...row, ...Object.fromEntries(lacking) } : row
  })
  const known = new Set([...rows.map(subjectOf), ...earlier])
  return [...completed, ...[...bySubject].flatMap(([subject, row]) => (known.has(subject) ? [] : [row]))]
}

/** The rows of a reading, by what they are about: who deletes or rewords one doesn't want it back from the next reading. */
export const subjectsOf = (found: BriefFields): string[] =>
  lists.flatMap((list) => ((found[list] ?? []) as unknown as Row[]).map((row) => `${list} ${subjectOf(row)}`))

/** Adds to a brief what was read of its call sheet. Nothing that somebody has typed is replaced. */
export function mergeReading(
  brief: ShootDayBrief,
  found: BriefFields,
  earlier: readonly string[] = [],
): ShootDayBrief {
  const merged: Record<string, unknown> = { ...brief }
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
