import {
  addRecord,
  getRecord,
  removeRecord,
  subscribeToChanges,
  updateRecord,
  whenDownloaded,
} from '@/core/records'
import { placeFields } from '@/data/collab/placeFields'
import { projects } from '@/data/records/projects'
import { type SharedProjectPlace, sharedProjectPlaces, sharedProjects } from '@/data/records/sharedProjects'
import { syncEngine } from '@/data/sync'
import { differenceOf } from '@/shared/utils/difference'
import type { Project } from '@/types'

const placeOf = (record: object): Omit<SharedProjectPlace, 'id'> =>
  Object.fromEntries(placeFields.map((field) => [field, (record as Record<string, unknown>)[field]]))

const isAutomatic = true

function keepPlace(id: string, project: object) {
  const place = placeOf(project)
  const known = getRecord(sharedProjectPlaces, id)
  if (!known) addRecord(sharedProjectPlaces, { id, ...place }, { isAutomatic })
  else if (differenceOf(placeOf(known), place)) updateRecord(sharedProjectPlaces, id, place, { isAutomatic })
}

/**
 * Notes the place of a project that is newly shared. Another device may have noted it already, and this one hears of the
 * sharing first: what it wrote by itself would count as the later edit, on all devices.
 */
async function keepFirstPlace(id: string) {
  await whenDownloaded()
  await syncEngine.flushNow().catch(() => {}) // without a network, this device is the first to note it
  const project = getRecord(projects, id)
  if (project && getRecord(sharedProjects, id) && !getRecord(sharedProjectPlaces, id)) keepPlace(id, project)
}

function takePlace(project: Project, place: object) {
  if (differenceOf(placeOf(project), placeOf(place)))
    updateRecord(projects, project.id, placeOf(place) as Partial<Project>, { received: true })
}

/**
 * Where somebody keeps a shared project is no business of others, but their other devices show it there too. A device
 * that has not heard of the sharing leaves its project as it is: to sync, it would look like an edit of its own.
 */
export const followPlaces = (): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    for (const { key, id, before, after } of changes) {
      const project = getRecord(projects, id)
      if (key === sharedProjects.key && !after) removeRecord(sharedProjectPlaces, id, { isAutomatic })
      else if (key === sharedProjects.key && !before && project) {
        const place = getRecord(sharedProjectPlaces, id)
        if (place) takePlace(project, place)
        else void keepFirstPlace(id)
      } else if (!after || !project || !getRecord(sharedProjects, id)) continue
      else if (key === sharedProjectPlaces.key && received) takePlace(project, after)
      else if (key === projects.key && !received && before && differenceOf(placeOf(before), placeOf(after)))
        keepPlace(id, after)
    }
  })
