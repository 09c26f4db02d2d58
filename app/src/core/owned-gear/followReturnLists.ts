import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { getRecord, subscribeToChanges } from '../records'
import { changeWearLog } from '.'
import { type FoundDamage, noteProjectReturn, projectWearId, takeBackProjectReturn } from './returns'

/** What the finished return of a project has found broken, or not at all. */
const foundBy = ({ returnLists }: Project): FoundDamage[] => {
  const { isFinalized, items = [] } = returnLists?.owned ?? {}
  if (!isFinalized) return []
  return items.flatMap(({ id: gearId, condition }) =>
    condition === 'damaged' || condition === 'missing' ? [{ gearId, condition }] : [],
  )
}

/**
 * Notes in the log of own gear what others have ticked in a finished return, or a device of the user that was offline.
 * Whoever finishes it notes what they know. Answers how to stop.
 */
export const followReturnLists = (): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    if (!received) return
    for (const { key, before, after } of changes) {
      if (key !== projects.key || !before || !after) continue
      const project = after as Project
      if (project.returnLists === (before as Project).returnLists) continue
      const found = foundBy(project)
      for (const damage of foundBy(before as Project)) {
        if (found.some(({ gearId, condition }) => gearId === damage.gearId && condition === damage.condition))
          continue
        if (project.returnLists?.owned?.isFinalized) takeBackProjectReturn(project.id, [damage])
        // Who opens the return again says nothing yet of what its owner knows to be lost.
        else changeWearLog(damage.gearId, { takeBack: [projectWearId(project.id, damage.gearId)] })
      }
      const isNoted = ({ gearId }: FoundDamage) =>
        !!getRecord(ownedGear, gearId)?.wear_log?.some(({ id }) => id === projectWearId(project.id, gearId))
      noteProjectReturn(
        project,
        found.filter((damage) => getRecord(ownedGear, damage.gearId) && !isNoted(damage)),
      )
    }
  })
