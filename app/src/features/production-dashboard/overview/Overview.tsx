import { type ReactNode, useMemo } from 'react'
import type { Project } from '@/types'
import { planOf } from '../planOf'
import type { useDashboardWidgets, WidgetKey } from '../useDashboardWidgets'
import { useProductions } from '../useProductions'
import type { ProjectFigures } from '../useProjectFigures'
import { AggregateOverview } from './AggregateOverview'
import { Attention } from './Attention'
import { BudgetTrend } from './BudgetTrend'
import { KpiCards } from './KpiCards'
import { MissingItems } from './MissingItems'
import { StatusPipeline } from './StatusPipeline'
import { UpcomingSchedule } from './UpcomingSchedule'
import { useAttention } from './useAttention'
import './Overview.css'

interface OverviewProps {
  project: Project
  projects: readonly Project[]
  figures: ProjectFigures
  widgets: ReturnType<typeof useDashboardWidgets>
}

/** The narrow column has lists, the wide one figures. */
const columns: readonly (readonly WidgetKey[])[] = [
  ['attention', 'upcomingSchedule', 'missingItems', 'aggregateOverview'],
  ['kpiCards', 'statusPipeline', 'budgetTrend'],
]

/** What needs a person first, then how the production stands. */
export function Overview({ project, projects, figures, widgets }: OverviewProps) {
  const { summary, spend } = figures
  const { visibleWidgets, widgetList, limits } = widgets
  const { productions } = useProductions(
    useMemo(() => [project], [project]),
    limits,
  )
  const lines = useAttention(productions[0], projects)
  const parts: Partial<Record<WidgetKey, ReactNode>> = {
    attention: <Attention lines={lines} />,
    upcomingSchedule: <UpcomingSchedule projects={projects} />,
    missingItems: <MissingItems project={project} />,
    aggregateOverview: <AggregateOverview summary={summary} />,
    kpiCards: <KpiCards project={project} summary={summary} limits={limits} />,
    statusPipeline: <StatusPipeline project={project} />,
    budgetTrend: (
      <BudgetTrend
        months={spend.months}
        spent={summary.actualSpend}
        plans={summary.seesBudget ? planOf(project, summary.totalBudget) : []}
      />
    ),
  }
  const shown = widgetList.filter(({ key }) => visibleWidgets[key])
  return (
    <div className="production-overview">
      {columns.map((column) => (
        <div key={column[0]} className="side">
          {shown
            .filter(({ key }) => column.includes(key))
            .map(({ key }) => (
              <div key={key}>{parts[key]}</div>
            ))}
        </div>
      ))}
    </div>
  )
}
