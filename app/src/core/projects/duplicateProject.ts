import { scheduleTypes } from '@common/calendar/eventTypes'
import { periodsOf } from '@common/calendar/schedule'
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

type Ids = ReadonlyMap<string, string>

interface CopyOptions {
  follow: (copy: Project) => void
  parts?: typeof recordsToPlan
  /** Rows of the project that get ids of their own, besides its gear. */
  rows?: readonly { id?: string }[]
}

/** Stores a copy with its own ids, without versions or export marks. */
function storeCopy(
  source: Project,
  fieldsOf: (copy: Partial<Project>, ids: Ids) => Partial<Project>,
  { follow, parts, rows = [] }: CopyOptions,
): Project {
  const ids = new Map([source, ...rows].flatMap(({ id }) => (id ? [[id, generateId()]] : [])))
  const writeParts = prepareCopies(source.id, ids, undefined, parts)
  let copy = source
  inOneStep(
    () => {
      copy = createProject(fieldsOf(asOwnProject(copyProject(source, ids), source), ids))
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
    // A calendar file that is read again moves the days that have its ids: those of the first job alone.
    rows: scheduleTypes.flatMap((type) => periodsOf(source, type)),
  })
}

/** Lists of what was handed over. They call a rented thing by its row of the gear list and who brings it. */
const withRowsOf = <List extends { items: readonly { id: string }[] }>(
  lists: Readonly<Record<string, List>>,
  ids: Ids,
): Record<string, List> =>
  Object.fromEntries(
    Object.entries(lists).map(([key, list]) => {
      const items = list.items.map((item) => {
        const [row = '', ...supplier] = item.id.split(':')
        return { ...item, id: [ids.get(row) ?? row, ...supplier].join(':') }
      })
      return [key, { ...list, items }]
    }),
  )

/** Takes over a project of somebody else, as far as it has come: the same job goes on in the copy. */
export function keepProject(id: string, name: string): Project | undefined {
  const source = findProject(id)
  if (!source) return undefined
  const { houseOrders, pickupLists, returnLists } = source
  return storeCopy(
    source,
    (copy, ids) => ({
      ...copy,
      name,
      ...(houseOrders && { houseOrders }),
      ...(pickupLists && { pickupLists: withRowsOf(pickupLists, ids) }),
      ...(returnLists && { returnLists: withRowsOf({ ...returnLists }, ids) }),
    }),
    { follow: beginProduction },
  )
}
