import { generateId } from '@/shared/utils/generateId'
import type { DataProject } from '../records/dataProjects'
import type { DayCamera, DayEpisode, ShootingDay } from '../records/shootingDays'

interface CarryForwardSources {
  dataProject: DataProject
  /** The latest day before the new one. */
  prevShootingDay?: ShootingDay | undefined
  userLastUsedTemplateId?: string | null
  /** Templates that there still are. */
  knownTemplateIds?: readonly string[]
  /** The project's cameras, for a first day. */
  projectCameras?: readonly DayCamera[]
}

export interface DaySeed {
  dataProjectId: string
  templateId: string | null
  soundMixerNameOverride: string | null
  targetSubfolder: string | null
  cameraPackages: DayCamera[]
  episodes: DayEpisode[]
}

export function pickCarryForwardTemplateId(sources: CarryForwardSources): string | null {
  const { dataProject, prevShootingDay, userLastUsedTemplateId, knownTemplateIds } = sources
  const isKnown = (id: string | null | undefined): id is string =>
    Boolean(id) && (!knownTemplateIds || knownTemplateIds.includes(id as string))
  const wanted = [prevShootingDay?.templateId, dataProject.defaultTemplateId, userLastUsedTemplateId]
  return wanted.find(isKnown) ?? null
}

/** Timecode is set anew each day; everything else on a camera mostly stays. */
const carryCamera = ({ timecode: _, ...camera }: DayCamera): DayCamera => ({
  ...camera,
  id: generateId(),
  letter: camera.letter.toUpperCase(),
})

/** What a new day takes over from the one before it. */
export function carryForward(sources: CarryForwardSources): DaySeed {
  if (typeof sources !== 'object' || !sources)
    throw new Error('useCarryForwardSeed: sources must be an object')
  const { dataProject, prevShootingDay, projectCameras = [] } = sources
  if (!dataProject) throw new Error('useCarryForwardSeed: sources.dataProject is required')
  return {
    dataProjectId: dataProject.id,
    templateId: pickCarryForwardTemplateId(sources),
    soundMixerNameOverride: prevShootingDay?.soundMixerNameOverride ?? null,
    targetSubfolder: prevShootingDay?.targetSubfolder ?? null,
    cameraPackages: (prevShootingDay?.cameraPackages ?? projectCameras).map(carryCamera),
    episodes: [],
  }
}
