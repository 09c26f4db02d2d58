import { type ReactNode, useMemo } from 'react'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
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

/** Side by side, the narrow column has lists, the wide one figures. */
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
  const lines = useAttention(productions[0], projects, limits)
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
  const shown = widgetList.flatMap(({ key }) => (visibleWidgets[key] ? key : []))
  const isWide = useMediaQuery('(min-width: 1024px)')
  const sides = isWide ? columns.map((column) => shown.filter((key) => column.includes(key))) : [shown]
  return (
    <div className="production-overview">
      {sides.map((keys, side) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: each side stays where it is
        <div key={side} className="side">
          {keys.map((key) => (
            <div key={key}>{parts[key]}</div>
          ))}
        </div>
      ))}
    </div>
  )
}
