import { inOneStep, updateRecords } from '@/core/records'
import type { ProjectCopy } from '@/data/companions'
import { recordsToPlan } from '@/data/projectParts'
import { copyProject, withoutPast } from '@/data/projects'
import { dataProjects } from '@/data/records/dataProjects'
import { shots } from '@/data/records/shots'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import type { Project } from '@/types'
import { asOwnProject } from './asOwnProject'
import { prepareCopies } from './projectParts'
import { createProject, findProject } from './projectStore'

/** Gives a copied project what lies outside its records, and says where that did not work. */
export async function copyFiles(copy: ProjectCopy): Promise<void> {
  const isWhole = await import('./companions')
    .then(({ companionStore }) => companionStore.copy([copy]))
    .catch(() => false)
  if (isWhole) return
  showToast({
    type: 'error',
    message: translate(
      'documents.error.notCopied',
      'Some documents were not copied. Free some space and add them again.',
    ),
  })
}

/** What was shot was shot for the first project: its copy plans another job. */
const planAgain = (projectId: string) =>
  updateRecords(shots, (all) =>
    all.map((shot) => {
      if (shot.project_id !== projectId || shot.shot_status !== 'completed') return shot
      const { shot_status: _done, completed_at: _when, ...planned } = shot
      return planned
    }),
  )

/** Cards of the next job go into folders of its name. */
const beginProduction = ({ id, name }: Project) =>
  updateRecords(dataProjects, (all) =>
    all.map((production) =>
      production.dashboardProjectId === id ? { ...production, name, _named: name } : production,
    ),
  )

/** Stores a copy with its own ids, without versions or export marks. */
function storeCopy(
  source: Project,
  fieldsOf: (copy: Partial<Project>) => Partial<Project>,
  {
    follow,
    parts,
    rowId,
  }: {
    follow: (copy: Project) => void
    parts?: typeof recordsToPlan
    rowId?: (old: string) => string
  },
): Project {
  const ids = new Map([[source.id, generateId()]])
  const writeParts = prepareCopies(source.id, ids, undefined, parts)
  let copy = source
  inOneStep(
    () => {
      copy = createProject(fieldsOf(asOwnProject(copyProject(source, ids, rowId), source)))
      void writeParts()
      follow(copy)
    },
    { isAutomatic: true },
  )
  void copyFiles({ from: source, to: copy, ids })
  return copy
}

/** The same gear and people for another job. */
export function duplicateProject(id: string, name: string, slug?: string): Project | undefined {
  const source = findProject(id)
  if (!source) return undefined
  const follow = (copy: Project) => {
    planAgain(copy.id)
    beginProduction(copy)
  }
  return storeCopy(source, (copy) => ({ ...withoutPast(copy), name, slug }), {
    follow,
    parts: recordsToPlan,
  })
}

/**
 * Takes over a project of somebody else, as far as it has come: the same job goes on in the copy. Its rows keep their ids,
 * by which lists of what was handed over name them.
 */
export function keepProject(id: string, name: string): Project | undefined {
  const source = findProject(id)
  if (!source) return undefined
  const { houseOrders, pickupLists, returnLists } = source
  const handedOver = {
    ...(houseOrders && { houseOrders }),
    ...(pickupLists && { pickupLists }),
    ...(returnLists && { returnLists }),
  }
  return storeCopy(source, (copy) => ({ ...copy, ...handedOver, name }), {
    follow: beginProduction,
    rowId: (row) => row,
  })
}
