import { groupBy } from '@common/groupBy'
import type { Changes } from '@/data/changes'
import { isSameSchedule, movedShootingDays, readDayMarks } from '@/data/projects'
import { type Character, characters } from '@/data/records/characters'
import { projects } from '@/data/records/projects'
import { type Shot, shots } from '@/data/records/shots'
import type { Project } from '@/types'
import { getLoaded, getRecord, patchRecords, subscribeToChanges } from '../records'

/** A schedule and its shots can come in two pieces of news. */
const newsMs = 2000

/** Projects with such news, as they were before it. */
const heard = new Map<string, Project | undefined>()
let timer: ReturnType<typeof setTimeout> | undefined

/** Projects whose schedule has changed, or the days of their shots. */
const concernedBy = (changes: Changes): string[] =>
  changes.flatMap(({ key, id, before, after }) => {
    if (key === projects.key && before && after)
      return isSameSchedule(before as Project, after as Project) ? [] : id
    const [old, shot] = [before, after] as [Shot | undefined, Shot | undefined]
    return key === shots.key && shot?._day && shot._day !== old?._day ? shot.project_id : []
  })

/** Shots that were put on a day while another device, or an undo, has moved it go where it is now. */
export function followDays(): void {
  // The page may have closed before it was done.
  putRight(new Map(getLoaded(shots).map(({ project_id }) => [project_id, undefined])))
  subscribeToChanges((changes, { received }) => {
    const concerned = concernedBy(changes)
    if (!concerned.length) return
    if (!received) return putRight(new Map(concerned.map((id) => [id, undefined])))
    for (const id of concerned) {
      const project = changes.find((change) => change.key === projects.key && change.id === id)
      heard.set(id, heard.get(id) ?? (project?.before as Project | undefined))
    }
    clearTimeout(timer)
    timer = setTimeout(() => {
      putRight(heard)
      heard.clear()
    }, newsMs)
  })
}

type Placed = Pick<Shot, 'shoot_day' | '_day'>

/**
 * Finds the day of a shot that its period has lost, as when a single day was taken out of a week: whoever moved it didn't
 * know of the shot. The schedule of before tells where that day has gone.
 */
function followLostDay(before: Project | undefined, after: Project): (shot: Placed) => number | undefined {
  const moved = before && movedShootingDays(before, after)
  if (!moved) return () => undefined
  const [old, now] = [before, after].map(readDayMarks)
  return (shot) =>
    old?.hasDay(shot) && !now?.hasDay(shot) ? moved.numberOf(old.findDay(shot) ?? 0) : undefined
}

function putRight(schedules: ReadonlyMap<string, Project | undefined>) {
  const marked = getLoaded(shots).filter(({ project_id, _day }) => _day && schedules.has(project_id))
  const patches = new Map<string, Partial<Shot>>()
  for (const [projectId, ofProject] of groupBy(marked, ({ project_id }) => project_id)) {
    const project = getRecord(projects, projectId)
    if (!project) continue
    const { findDay, markFor } = readDayMarks(project)
    const findLostDay = followLostDay(schedules.get(projectId), project)
    for (const shot of ofProject) {
      const lost = findLostDay(shot)
      const day = lost ?? findDay(shot)
      if (!day) continue
      const _day = markFor(day, shot)
      if (day !== shot.shoot_day || (lost && _day !== shot._day))
        patches.set(shot.id, { shoot_day: day, _day })
    }
  }
  patchRecords(shots, patches, { isAutomatic: true, keepEditTime: true })
  patchRecords(characters, moveNotes(schedules), { isAutomatic: true, keepEditTime: true })
}

/** What was noted for an actor on a lost day goes with it. Other notes find theirs whenever they are read. */
function moveNotes(schedules: ReadonlyMap<string, Project | undefined>): Map<string, Partial<Character>> {
  const patches = new Map<string, Partial<Character>>()
  for (const { id, project_id, dayNotes = [] } of getLoaded(characters)) {
    const project = getRecord(projects, project_id)
    const before = schedules.get(project_id)
    if (!project || !before || !dayNotes.length) continue
    const { markFor } = readDayMarks(project)
    const findLostDay = followLostDay(before, project)
    const moved = dayNotes.map((note) => {
      const placed = { shoot_day: note.day, ...(note._day && { _day: note._day }) }
      const day = findLostDay(placed)
      return day ? { ...note, day, _day: markFor(day, placed) } : note
    })
    if (moved.some(({ day }, index) => day !== dayNotes[index]?.day)) patches.set(id, { dayNotes: moved })
  }
  return patches
}
