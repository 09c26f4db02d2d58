import { useTranslation } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { exportFloorPlanImage } from './drawing/exportPlan'
import { patchTableOf } from './lights/patchTable'
import type { PlanEditorState } from './usePlanEditor'

/** Saves the open plan as a picture, with its scale and the names of its symbols. */
export function usePlanExport({ plan, content, stage }: PlanEditorState) {
  const { t } = useTranslation()
  return (type: 'image/png' | 'image/jpeg' | 'image/svg+xml') => {
    const patch = patchTableOf(content.nodes, t)
    exportFloorPlanImage({ content, images: stage.images(), patch }, plan.name, type).catch((error) => {
      reportError({ message: 'Export failed', error, source: 'floorplanExport' })
      showToast({ type: 'error', message: t('plan.exportFailed', 'The picture was not saved. Try again.') })
    })
  }
}
