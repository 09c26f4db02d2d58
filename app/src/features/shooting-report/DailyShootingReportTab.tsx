/*
 * Picks the shooting day to report on and opens it in the editor, or offers to start one if there
 * is none. The choice lives in the `day` search parameter: choosing or starting a day writes its
 * id there, and the next render finds the day by it.
 */
import { useSyncExternalStore } from 'react'
import {
  dataProjectFor,
  shootDayNow,
  startShootingDay,
  useDataProjectOf,
  useShootingDays,
} from '@/core/data-management'
import { useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { TabPage } from '@/shared/components/projects/TabPage'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import type { Project } from '@/types'
import { ReportEditor } from './ReportEditor'
import { StartReport } from './StartReport'

export default function DailyShootingReportTab({ projectId }: ProjectTabProps) {
  const project = useProject(projectId)
  return project ? <DailyReports project={project} /> : null
}

/** What camera and sound hand over at the end of each shooting day. */
function DailyReports({ project }: { project: Project }) {
  const { t } = useTranslation()
  const dataProject = useDataProjectOf(project.id)
  const production = dataProject ?? { dashboardProjectId: project.id }
  // The clock may tick often, but the snapshot is a date string, so a tick renders anew only when
  // the day changes.
  const today = useSyncExternalStore(subscribeToClock, () => shootDayNow(production))
  const days = useShootingDays(dataProject?.id ?? '')
  const [wanted, setWanted] = useSearchParamsState('day')
  // The day asked for wins, then the latest up to today, then the last of all. This needs `days`
  // in ascending order: with the 3rd, 5th and 9th, and today the 6th, it takes the 5th.
  const day =
    days.find(({ id }) => id === wanted) ?? days.findLast(({ date }) => date <= today) ?? days.at(-1)

  const start = async (date: string) => {
    // The data project has to be there before a day can be started in it.
    setWanted(startShootingDay(await dataProjectFor(project), date).id)
  }
  // The key gives each day an editor of its own, so an open dialog doesn't carry over to the next
  // day.
  return dataProject && day ? (
    <ReportEditor
      key={day.id}
      {...{ project, dataProject, day, days, today }}
      onDay={setWanted}
      onStart={(date) => void start(date)}
    />
  ) : (
    <TabPage title={t('dailyReport.title', 'Daily Report')}>
      <StartReport today={today} onStart={(date) => void start(date)} />
    </TabPage>
  )
}
