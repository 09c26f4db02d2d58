import {
  addShootingDay,
  buildReportCameraPackages,
  getShootingDays,
  shootDayNumberOn,
  useFolderTemplates,
  useShootingDays,
} from '@/core/data-management'
import { useProject } from '@/core/projects'
import { carryForward, seedCards } from '@/data/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import type { ShootingDay } from '@/data/records/shootingDays'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'

/** The template that this person chose last, for whichever production. */
export const useLastTemplate = () => usePersistedState<string | null>('dataManagement.lastTemplate', null)

/** Begins a shooting day with what the one before it had; answers the day that there is already. */
export function useNewDay(dataProject: DataProject | undefined) {
  const [lastTemplateId] = useLastTemplate()
  const templates = useFolderTemplates()
  const project = useProject(dataProject?.dashboardProjectId ?? '')
  useShootingDays(dataProject?.id ?? '')

  return (date: string): ShootingDay | undefined => {
    if (!dataProject) return undefined
    const days = getShootingDays(dataProject.id)
    const known = days.find((day) => day.date === date)
    if (known) return known
    const earlier = days.filter((day) => day.date < date)
    const seed = carryForward({
      dataProject,
      prevShootingDay: earlier.at(-1),
      userLastUsedTemplateId: lastTemplateId,
      knownTemplateIds: templates.map(({ id }) => id),
      projectCameras: project ? buildReportCameraPackages(project) : [],
    })
    return addShootingDay({
      ...seed,
      templateId: seed.templateId ?? templates[0]?.id ?? null,
      date,
      shootDayNumber: shootDayNumberOn(dataProject, date),
      cards: seedCards({ shootingDay: seed, dataProject, priorShootingDays: days }),
    })
  }
}
