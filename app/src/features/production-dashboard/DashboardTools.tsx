import { FileDown } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { MoreMenu } from '@/shared/components/MoreMenu'
import type { useDashboardExport } from './useDashboardExport'
import type { useDashboardWidgets } from './useDashboardWidgets'

interface DashboardToolsProps {
  widgets: ReturnType<typeof useDashboardWidgets>
  exports: ReturnType<typeof useDashboardExport>
}

/** What is shown of a production, and its second paper. */
export function DashboardTools({ widgets, exports }: DashboardToolsProps) {
  const { t } = useTranslation()
  return (
    <MoreMenu
      items={[
        ...widgets.widgetList.map(({ key, label }) => ({
          label,
          checked: widgets.visibleWidgets[key],
          onSelect: () => widgets.toggleWidget(key),
        })),
        'line',
        {
          label: t('productionDashboard.showAll', 'Show everything'),
          onSelect: widgets.resetToDefault,
        },
        'line',
        {
          label: t('productionDashboard.exportOverview', 'Export production overview'),
          icon: FileDown,
          onSelect: exports.exportOverview,
        },
      ]}
    />
  )
}
