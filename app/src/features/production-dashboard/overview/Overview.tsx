import { groupBy } from '@common/groupBy'
import { type ReactNode, useMemo } from 'react'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { classNames } from '@/shared/utils/classNames'
import type { Project } from '@/types'
import { IncompleteNotice } from '../IncompleteNotice'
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

/** Where there is room for two columns, figures have the wider one, and lists the other. */
const wideParts: readonly WidgetKey[] = ['kpiCards', 'statusPipeline', 'budgetTrend']

/** What needs a person first, then how the production stands. */
export function Overview({ project, projects, figures, widgets }: OverviewProps) {
  const { summary, spend } = figures
  const { visibleWidgets, widgetList, limits } = widgets
  const { productions, isIncomplete } = useProductions(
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
  // The column with a person's first part stands first.
  const sides = [...groupBy(shown, (key) => isWide && wideParts.includes(key))]
  return (
    <>
      {isIncomplete && <IncompleteNotice />}
      <div className="production-overview">
        {sides.map(([isWider, keys]) => (
          <div key={String(isWider)} className={classNames('side', isWider && 'is-wider')}>
            {keys.map((key) => (
              <div key={key}>{parts[key]}</div>
            ))}
          </div>
        ))}
      </div>
    </>
  )
}
