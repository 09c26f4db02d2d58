import { useMemo } from 'react'
import type { Project } from '@/types'
import { IncompleteNotice } from '../IncompleteNotice'
import { Attention } from '../overview/Attention'
import { BudgetTrend } from '../overview/BudgetTrend'
import { UpcomingSchedule } from '../overview/UpcomingSchedule'
import { planOf } from '../planOf'
import type { useDashboardWidgets, WidgetKey } from '../useDashboardWidgets'
import { useProductions } from '../useProductions'
import { CrewWeeks } from './CrewWeeks'
import { chooseCounted } from './chooseCounted'
import { OwnGearFigures } from './OwnGearFigures'
import { Stages } from './Stages'
import { Totals } from './Totals'
import { useAttentionOfAll } from './useAttentionOfAll'
import './AllProductions.css'

interface AllProductionsProps {
  projects: readonly Project[]
  widgets: ReturnType<typeof useDashboardWidgets>
  /** Shows one of them by itself. */
  onChoose: (projectId: string) => void
}

/** What needs a person in any production, then how all of them stand. */
export function AllProductions({ projects, widgets, onChoose }: AllProductionsProps) {
  const { limits, visibleWidgets, widgetList } = widgets
  const { productions, otherBills, monthsOf, isIncomplete } = useProductions(projects, limits)
  const lines = useAttentionOfAll(productions, projects, otherBills)
  const { counted, besides } = useMemo(() => chooseCounted(productions), [productions])
  const spent = counted.reduce((sum, one) => sum + one.spent, 0)
  const parts: Partial<Record<WidgetKey, () => React.ReactNode>> = {
    attention: () => <Attention lines={lines} />,
    kpiCards: () => <Totals {...{ productions, otherBills, counted, besides, limits }} />,
    statusPipeline: () => <Stages productions={productions} onChoose={onChoose} />,
    ...(productions.some(({ seesBudget }) => seesBudget) && {
      budgetTrend: () => (
        <BudgetTrend
          months={monthsOf(counted)}
          spent={spent}
          plans={counted.flatMap(({ project, budget }) => planOf(project, budget))}
        />
      ),
    }),
    crewWeeks: () => <CrewWeeks projects={projects} />,
    ownGear: () => <OwnGearFigures projects={projects} />,
    upcomingSchedule: () => <UpcomingSchedule projects={projects} />,
  }
  return (
    <>
      {isIncomplete && <IncompleteNotice />}
      <div className="all-productions">
        {widgetList
          .filter(({ key }) => visibleWidgets[key] && parts[key])
          .map(({ key }) => (
            <div key={key} className={key}>
              {parts[key]?.()}
            </div>
          ))}
      </div>
    </>
  )
}
