import { groupBy } from '@common/groupBy'
import type { Changes } from '@/data/changes'
import { isSameSchedule, readDayMarks } from '@/data/projects'
import { projects } from '@/data/records/projects'
import { type Shot, shots } from '@/data/records/shots'
import type { Project } from '@/types'
import { getLoaded, getRecord, patchRecords, subscribeToChanges } from '../records'

/** A schedule and its shots can come in two pieces of news. */
const newsMs = 2000

const heard = new Set<string>()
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
  putRight(new Set(getLoaded(shots).map(({ project_id }) => project_id)))
  subscribeToChanges((changes, { received }) => {
    const concerned = concernedBy(changes)
    if (!concerned.length) return
    if (!received) return putRight(new Set(concerned))
    for (const id of concerned) heard.add(id)
    clearTimeout(timer)
    timer = setTimeout(() => {
      putRight(heard)
      heard.clear()
    }, newsMs)
  })
}

function putRight(projectIds: ReadonlySet<string>) {
  const marked = getLoaded(shots).filter(({ project_id, _day }) => _day && projectIds.has(project_id))
  const patches = new Map<string, Partial<Shot>>()
  for (const [projectId, ofProject] of groupBy(marked, ({ project_id }) => project_id)) {
    const project = getRecord(projects, projectId)
    if (!project) continue
    const { findDay, markFor } = readDayMarks(project)
    for (const shot of ofProject) {
      const day = findDay(shot)
      if (day && day !== shot.shoot_day) patches.set(shot.id, { shoot_day: day, _day: markFor(day, shot) })
    }
  }
  patchRecords(shots, patches, { isAutomatic: true, keepEditTime: true })
}
