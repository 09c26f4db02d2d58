import { FileDown, SlidersHorizontal } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '@/i18n'
import { MoreMenu } from '@/shared/components/MoreMenu'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import type { useDashboardExport } from './useDashboardExport'
import type { useDashboardWidgets } from './useDashboardWidgets'

const ArrangeDialog = lazyWithRetry(() => import('./ArrangeDialog'), { componentName: 'ArrangeDialog' })

interface DashboardToolsProps {
  widgets: ReturnType<typeof useDashboardWidgets>
  /** The papers of one production; there are none for all together. */
  exports: ReturnType<typeof useDashboardExport> | null
}

/** What is shown of productions, and the second paper of one. */
export function DashboardTools({ widgets, exports }: DashboardToolsProps) {
  const { t } = useTranslation()
  const [isArranging, setArranging] = useState(false)
  return (
    <>
      <MoreMenu
        items={[
          {
            label: t('productionDashboard.arrange', 'Arrange dashboard'),
            icon: SlidersHorizontal,
            onSelect: () => setArranging(true),
          },
          ...(exports
            ? [
                {
                  label: t('productionDashboard.exportOverview', 'Export production overview'),
                  icon: FileDown,
                  onSelect: exports.exportOverview,
                },
              ]
            : []),
        ]}
      />
      {isArranging && (
        <Suspense>
          <ArrangeDialog widgets={widgets} onClose={() => setArranging(false)} />
        </Suspense>
      )}
    </>
  )
}
