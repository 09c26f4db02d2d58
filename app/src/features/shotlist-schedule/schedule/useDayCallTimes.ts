import type { updateProject } from '@/core/projects'
import { usualCallTime } from '@/data/preproduction/schedule'
import type { Project, ProjectSettings } from '@/types'

interface ProjectsService {
  updateProject: typeof updateProject
}

const none: Readonly<Record<string, string>> = Object.freeze({})

/** When the days and departments of a project begin. A change writes only its own time. */
export function useDayCallTimes(
  project: Pick<Project, 'settings'> | undefined,
  projectId: string,
  { updateProject }: ProjectsService,
) {
  const { dayCallTimes = none, otherDeptCallTimes = none, crewCallTime } = project?.settings ?? {}
  const write = (field: 'dayCallTimes' | 'otherDeptCallTimes', key: string | number, time: string) =>
    updateProject(projectId, (current): Project => {
      const settings: ProjectSettings = { ...current.settings }
      settings[field] = { ...settings[field], [key]: time }
      return { ...current, settings }
    })
  return {
    dayCallTimes,
    otherDeptCallTimes,
    defaultCallTime: crewCallTime || usualCallTime,
    handleCallTimeChange: (day: number, time: string) => write('dayCallTimes', day, time),
    handleOtherDeptChange: (department: string, time: string) =>
      write('otherDeptCallTimes', department, time),
  }
}
