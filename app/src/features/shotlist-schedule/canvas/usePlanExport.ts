import { groupLightingLegend } from '@/data/lighting'
import { useTranslation } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { exportFloorPlanImage } from './drawing/exportPlan'
import { symbolName } from './lights/symbolName'
import type { PlanEditorState } from './usePlanEditor'

/** Saves the open plan as a picture, with its scale and the names of its symbols. */
export function usePlanExport({ plan, content, stage }: PlanEditorState) {
  const { t } = useTranslation()
  return (type: 'image/png' | 'image/jpeg' | 'image/svg+xml') => {
    const lights = content.nodes.filter((node) => node.type === 'light')
    const legend = groupLightingLegend(lights).map((row) => ({ ...row, name: symbolName(row.category, t) }))
    exportFloorPlanImage({ content, images: stage.images(), legend }, plan.name, type).catch((error) => {
      reportError({ message: 'Export failed', error, source: 'floorplanExport' })
      showToast({ type: 'error', message: t('plan.exportFailed', 'The picture was not saved. Try again.') })
    })
  }
}
