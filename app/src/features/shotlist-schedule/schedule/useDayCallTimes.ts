/*
 * Reads the call times from a project's settings and returns them with the handlers that change
 * them. The update function comes in from the caller, and both handlers record their change under
 * the same description. Projects without settings get empty times and the usual call time.
 */
import type { updateProject } from '@/core/projects'
import { withCallOfDay } from '@/data/call-sheets'
import { usualCallTime } from '@/data/preproduction/schedule'
import { useTranslation } from '@/i18n'
import type { Project } from '@/types'

interface ProjectsService {
  updateProject: typeof updateProject
}

/**
 * One shared object for missing times, so that they keep their identity from render to render.
 */
const none: Readonly<Record<string, string>> = Object.freeze({})

/** When the days and departments of a project begin. A change writes only its own time. */
export function useDayCallTimes(
  project: Pick<Project, 'settings'> | undefined,
  projectId: string,
  { updateProject }: ProjectsService,
) {
  const { t } = useTranslation()
  const step = { actionDescription: t('callSheet.sections.times', 'Call times') }
  const { dayCallTimes = none, otherDeptCallTimes = none, crewCallTime } = project?.settings ?? {}
  return {
    dayCallTimes,
    otherDeptCallTimes,
    defaultCallTime: crewCallTime || usualCallTime,
    handleCallTimeChange: (day: number, time: string) =>
      updateProject(projectId, (current) => withCallOfDay(current, day, time), step),
    handleOtherDeptChange: (department: string, time: string) =>
      updateProject(
        projectId,
        (current): Project => {
          // Builds on the project handed to the updater, not on the rendered one, so times set for
          // other departments since then are kept.
          const { settings } = current
          const times = { ...settings?.otherDeptCallTimes, [department]: time }
          return { ...current, settings: { ...settings, otherDeptCallTimes: times } }
        },
        step,
      ),
  }
}
