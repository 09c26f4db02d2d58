import { Columns3, Ellipsis, FileDown } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Menu } from '@/shared/components'
import type { useDashboardExport } from './useDashboardExport'
import type { useDashboardWidgets } from './useDashboardWidgets'

interface DashboardToolsProps {
  /** Phones and tablets have them above the page, as icons alone. */
  isInTopLine: boolean
  widgets: ReturnType<typeof useDashboardWidgets>
  exports: ReturnType<typeof useDashboardExport>
}

/** What is shown of a production, and its papers. */
export function DashboardTools({ isInTopLine, widgets, exports }: DashboardToolsProps) {
  const { t } = useTranslation()
  const exportLabel = t('productionDashboard.export', 'Export PDF')
  const choice = (
    <Menu
      trigger={
        <IconButton
          icon={isInTopLine ? Ellipsis : Columns3}
          label={t('productionDashboard.widgets', 'Choose what is shown')}
        />
      }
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
      ]}
    />
  )
  const papers = (
    <Menu
      trigger={
        isInTopLine ? (
          <IconButton icon={FileDown} label={exportLabel} busy={exports.isExporting} />
        ) : (
          <Button variant="primary" icon={FileDown} busy={exports.isExporting}>
            {exportLabel}
          </Button>
        )
      }
      items={[
        {
          label: t('productionDashboard.dashboardPdf', 'Dashboard with figures'),
          onSelect: exports.exportDashboard,
        },
        {
          label: t('productionDashboard.overviewPdf', 'Production overview'),
          onSelect: exports.exportOverview,
        },
      ]}
    />
  )
  return (
    <>
      {isInTopLine && papers}
      {choice}
      {!isInTopLine && papers}
    </>
  )
}
