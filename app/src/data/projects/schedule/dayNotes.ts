import type { DayNote } from '@/data/records/characters'
import type { Project } from '@/types'
import { readDayMarks } from './dayMarks'
import { listShootingDays } from './shootingDays'

const asShot = ({ day, _day }: DayNote) => ({ shoot_day: day, ...(_day && { _day }) })

/** Notes with the numbers that their days have by now, each marked with the day that it means. */
export function numberedNotes(project: Project, notes: readonly DayNote[] = []): DayNote[] {
  const { findDay, markFor } = readDayMarks(project)
  return notes.map((note) => {
    const day = findDay(asShot(note)) || note.day
    const _day = markFor(day, asShot(note))
    return { ...(note.id && { id: note.id }), day, note: note.note, ...(_day && { _day }) }
  })
}

/** What was noted for a day ("YYYY-MM-DD"). */
export function notesOfDay(project: Project, notes: readonly DayNote[] | undefined, date: string): string {
  const day = listShootingDays(project).indexOf(date) + 1
  if (!notes?.length || !day) return ''
  return numberedNotes(project, notes)
    .flatMap((note) => (note.day === day ? note.note : []))
    .join(', ')
}
