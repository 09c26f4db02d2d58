import { addRecord, getRecord, subscribeToChanges, updateRecord } from '@/core/records'
import { placeFields } from '@/data/collab/placeFields'
import { projects } from '@/data/records/projects'
import { type SharedProjectPlace, sharedProjectPlaces, sharedProjects } from '@/data/records/sharedProjects'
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

/** Where somebody keeps a shared project is no business of others, but their other devices show it there too. */
export const followPlaces = (): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    for (const { key, id, before, after } of changes) {
      if (!after) continue
      const project = getRecord(projects, id)
      if (key === sharedProjectPlaces.key && received && project) {
        if (differenceOf(placeOf(project), placeOf(after)))
          updateRecord(projects, id, placeOf(after) as Partial<Project>, { received: true })
      } else if (key === sharedProjects.key && !before && project) keepPlace(id, project)
      else if (key === projects.key && !received && before && getRecord(sharedProjects, id))
        if (differenceOf(placeOf(before), placeOf(after))) keepPlace(id, after)
    }
  })
