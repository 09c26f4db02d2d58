import { updateSingle, useSingle } from '@/core/records'
import { type DashboardWidgetPrefs, dashboardWidgetPrefs } from '@/data/records/dashboardWidgetPrefs'
import { useTranslation } from '@/i18n'

export type WidgetKey = keyof DashboardWidgetPrefs

const allShown: Required<DashboardWidgetPrefs> = {
  kpiCards: true,
  statusPipeline: true,
  budgetTrend: true,
  aggregateOverview: true,
  missingItems: true,
  upcomingSchedule: true,
}

/** Which parts of the dashboard somebody wants to see, on all their devices. */
export function useDashboardWidgets() {
  const { t } = useTranslation()
  const visibleWidgets = { ...allShown, ...useSingle(dashboardWidgetPrefs) }
  const widgetList: { key: WidgetKey; label: string }[] = [
    { key: 'kpiCards', label: t('dashboard.widgets.kpiCards', 'KPI Cards') },
    { key: 'statusPipeline', label: t('dashboard.widgets.statusPipeline', 'Status Pipeline') },
    { key: 'budgetTrend', label: t('dashboard.widgets.budgetTrend', 'Budget Trend') },
    { key: 'aggregateOverview', label: t('dashboard.widgets.aggregateOverview', 'Aggregate Overview') },
    {
      key: 'upcomingSchedule',
      label: t('dashboard.widgets.upcomingSchedule', 'Upcoming Schedule'),
    },
    { key: 'missingItems', label: t('dashboard.widgets.missingItems', 'Missing Items') },
  ]
  return {
    visibleWidgets,
    widgetList,
    toggleWidget: (key: WidgetKey) => updateSingle(dashboardWidgetPrefs, { [key]: !visibleWidgets[key] }),
    resetToDefault: () => updateSingle(dashboardWidgetPrefs, allShown),
  }
}
