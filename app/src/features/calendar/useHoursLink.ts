import { toDay } from '@common/wallTime'
import { useRecords } from '@/core/records'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { useHasPage } from '@/shared/contexts/registries'

export const isOfProject = ({ deleted, linkedProjectId }: TimesheetProject, projectId: string): boolean =>
  !deleted && linkedProjectId === projectId

/**
 * Answers where the hours of a project are logged: on a day, else on the one that time tracking takes for today. Nothing
 * for a project without a timesheet.
 */
export function useHoursLink() {
  const sheets = useRecords(timesheetProjects)
  const hasPage = useHasPage('/time-tracking')
  return (projectId: string | undefined, day?: number): string | undefined =>
    hasPage && projectId && sheets.some((sheet) => isOfProject(sheet, projectId))
      ? `/time-tracking?project=${encodeURIComponent(projectId)}${day === undefined ? '' : `&date=${toDay(day)}`}`
      : undefined
}
