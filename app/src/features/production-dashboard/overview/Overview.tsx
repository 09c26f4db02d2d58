import type { Project } from '@/types'
import type { useDashboardWidgets } from '../useDashboardWidgets'
import type { ProjectFigures } from '../useProjectFigures'
import { AggregateOverview } from './AggregateOverview'
import { Attention } from './Attention'
import { BudgetTrend } from './BudgetTrend'
import { KpiCards } from './KpiCards'
import { MissingItems } from './MissingItems'
import { StatusPipeline } from './StatusPipeline'
import { UpcomingSchedule } from './UpcomingSchedule'
import './Overview.css'

interface OverviewProps {
  project: Project
  projects: readonly Project[]
  figures: ProjectFigures
  shown: ReturnType<typeof useDashboardWidgets>['visibleWidgets']
}

/** What needs a person first, then how the production stands. */
export const Overview = ({ project, projects, figures, shown }: OverviewProps) => (
  <div className="production-overview">
    <div className="side">
      <Attention project={project} projects={projects} />
      {shown.upcomingSchedule && <UpcomingSchedule projects={projects} />}
      {shown.missingItems && <MissingItems project={project} />}
      {shown.aggregateOverview && <AggregateOverview summary={figures.summary} />}
    </div>
    <div className="side">
      {shown.kpiCards && <KpiCards project={project} summary={figures.summary} />}
      {shown.statusPipeline && <StatusPipeline project={project} />}
      {shown.budgetTrend && <BudgetTrend months={figures.spend.monthlyActuals} />}
    </div>
  </div>
)
