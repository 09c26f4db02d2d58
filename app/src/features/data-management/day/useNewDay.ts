import { startShootingDay } from '@/core/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import type { ShootingDay } from '@/data/records/shootingDays'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'

/** The template that this person chose last, for whichever production. */
export const useLastTemplate = () => usePersistedState<string | null>('dataManagement.lastTemplate', null)

/** Begins a shooting day with what the one before it had; answers the day that there is already. */
export function useNewDay(dataProject: DataProject | undefined) {
  const [lastTemplateId] = useLastTemplate()
  return (date: string): ShootingDay | undefined =>
    dataProject && startShootingDay(dataProject, date, lastTemplateId)
}
