import { updateSingle, useSingle } from '@/core/records'
import { type SpendLimits, usualLimits } from '@/data/analytics'
import { dashboardWidgetPrefs, type WidgetSwitches } from '@/data/records/dashboardWidgetPrefs'
import { useTranslation } from '@/i18n'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'

export type WidgetKey = keyof WidgetSwitches

const allShown: Required<WidgetSwitches> = {
  attention: true,
  kpiCards: true,
  statusPipeline: true,
  budgetTrend: true,
  crewWeeks: true,
  ownGear: true,
  aggregateOverview: true,
  upcomingSchedule: true,
  missingItems: true,
}
const usualOrder = Object.keys(allShown) as WidgetKey[]
/** What only one of both views has. */
const ofOne: readonly WidgetKey[] = ['aggregateOverview', 'missingItems']
const ofAll: readonly WidgetKey[] = ['crewWeeks', 'ownGear']

/** Which parts of the dashboard somebody wants to see, in their order and by their limits, on all their devices. */
export function useDashboardWidgets(isOfAll: boolean) {
  const { t } = useTranslation()
  const { order = [], limits = usualLimits, ...switches } = useSingle(dashboardWidgetPrefs)
  const visibleWidgets = { ...allShown, ...switches }
  const names: Record<WidgetKey, string> = {
    attention: t('productionDashboard.attention', 'Needs attention today'),
    kpiCards: t('dashboard.widgets.kpiCards', 'KPI Cards'),
    statusPipeline: isOfAll
      ? t('productionDashboard.byStage', 'Productions by stage')
      : t('dashboard.widgets.statusPipeline', 'Status Pipeline'),
    budgetTrend: t('dashboard.widgets.budgetTrend', 'Budget Trend'),
    crewWeeks: t('dashboard.widgets.crewWeeks', 'Who works when'),
    ownGear: t('productionDashboard.ownGear', 'Own gear'),
    aggregateOverview: t('dashboard.widgets.aggregateOverview', 'Aggregate Overview'),
    upcomingSchedule: t('dashboard.widgets.upcomingSchedule', 'Upcoming Schedule'),
    missingItems: t('dashboard.widgets.missingItems', 'Missing Items'),
  }
  // A part that a newer version has added stands where it usually does.
  const placeOf = (key: WidgetKey) => (order.includes(key) ? order.indexOf(key) : usualOrder.indexOf(key))
  const widgetList = usualOrder
    .filter((key) => !(isOfAll ? ofOne : ofAll).includes(key))
    .toSorted((one, other) => placeOf(one) - placeOf(other))
    .map((key) => ({ key, label: names[key] }))
  return {
    visibleWidgets,
    widgetList,
    limits: limits as SpendLimits,
    toggleWidget: (key: WidgetKey) => updateSingle(dashboardWidgetPrefs, { [key]: !visibleWidgets[key] }),
    /** The parts of the other view keep their places among each other. */
    arrange: (keys: readonly WidgetKey[]) => {
      const others = usualOrder
        .filter((key) => !keys.includes(key))
        .toSorted((one, other) => placeOf(one) - placeOf(other))
      updateSingle(dashboardWidgetPrefs, { order: [...keys, ...others] })
    },
    setLimits: (next: SpendLimits) => updateSingle(dashboardWidgetPrefs, { limits: next }),
    resetToDefault: () =>
      stepWithUndo(t('productionDashboard.wasReset', 'Dashboard reset'), () =>
        updateSingle(dashboardWidgetPrefs, { ...allShown, order: usualOrder, limits: usualLimits }),
      ),
  }
}
