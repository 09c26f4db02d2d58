import { getCurrentUid } from '@/data/auth'
import { validateDataProject } from '@/data/data-management'
import { findKeyCrew } from '@/data/projects'
import { type DataProject, dataProjects } from '@/data/records/dataProjects'
import { localUid } from '@/shared/utils/localUid'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { addRecord, freeId, getRecords, type Step, updateRecord, useRecords } from '../records'
import { expectValid } from './expectValid'

export const unnamed = 'Untitled Project'

const isLive = ({ deletedAt }: DataProject) => !deletedAt

export const listDataProjects = (): readonly DataProject[] => getRecords(dataProjects).filter(isLive)
/** All productions whose cards are copied here. */
export const useDataProjects = (): readonly DataProject[] => useRecords(dataProjects).filter(isLive)

const isLinkedTo = (projectId: string) => (entry: DataProject) =>
  isLive(entry) && entry.dashboardProjectId === projectId

/** What was copied for a project; undefined before anything was. */
export const findDataProjectOf = (projectId: string) => getRecords(dataProjects).find(isLinkedTo(projectId))
export const useDataProjectOf = (projectId: string) => useRecords(dataProjects).find(isLinkedTo(projectId))

export function addDataProject(
  fields: Partial<Omit<DataProject, 'drives'>> = {},
  step: Step = { isAutomatic: true },
): DataProject {
  return addRecord(
    dataProjects,
    {
      soundMixerName: null,
      ownerId: getCurrentUid() ?? localUid,
      dashboardProjectId: null,
      ...fields,
      name: fields.name?.trim() || unnamed,
      drives: [],
      createdAt: nowIso(),
    },
    step,
  )
}

export function updateDataProject(
  id: string,
  patch: Partial<Omit<DataProject, 'id'>>,
  step: Step = { isAutomatic: true },
): DataProject | undefined {
  return updateRecord(
    dataProjects,
    id,
    (entry) => expectValid<DataProject>({ ...entry, ...patch }, validateDataProject),
    step,
  )
}

/**
 * The data project of a project: the linked one, else the only one of its name that stands alone, else a new one. It is
 * one step without a pause, so calls that overlap arrive at the same.
 */
export async function dataProjectBridge(
  projectId: string,
  { name = '', ownerId, soundMixerName = null }: BridgeOptions = {},
): Promise<DataProject> {
  if (typeof projectId !== 'string' || !projectId)
    throw new Error('dataProjectBridge: dashboardProjectId is required')
  const linked = findDataProjectOf(projectId)
  if (linked) return linked
  const wanted = name.trim()
  const namesakes =
    wanted && wanted !== unnamed
      ? listDataProjects().filter((entry) => !entry.dashboardProjectId && entry.name.trim() === wanted)
      : []
  const [only] = namesakes.length === 1 ? namesakes : []
  const adopted = only && updateDataProject(only.id, { dashboardProjectId: projectId })
  if (adopted) return adopted
  const owner = ownerId ?? getCurrentUid() ?? localUid
  return addDataProject({
    id: freeId(dataProjects, `data project ${owner} ${projectId}`),
    ownerId: owner,
    name,
    soundMixerName,
    dashboardProjectId: projectId,
  })
}

interface BridgeOptions {
  name?: string
  ownerId?: string | null
  soundMixerName?: string | null
}

/** Opens or makes the production of a project, with what the project knows of itself. */
export const dataProjectFor = ({ id, name, crew }: Project): Promise<DataProject> =>
  dataProjectBridge(id, { name, soundMixerName: findKeyCrew(crew).get('soundMixer') ?? null })
