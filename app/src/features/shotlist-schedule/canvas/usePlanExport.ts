/*
 * Builds a function that draws the open plan into a file of the chosen picture type; if the export
 * fails, the error is logged and told in a toast, and nothing is returned to wait for.
 */
import { findProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import { exportFloorPlanImage } from './drawing/exportPlan'
import { patchTableOf } from './lights/patchTable'
import type { PlanEditorState } from './usePlanEditor'

/** Saves the open plan as a picture, with its scale and the names of its symbols. */
export function usePlanExport({ plan, content, stage }: PlanEditorState) {
  const { t } = useTranslation()
  return (type: 'image/png' | 'image/jpeg' | 'image/svg+xml') => {
    const patch = patchTableOf(content.nodes, t)
    // A project that is not found still gives a file name, and || rather than ?? lets an empty
    // plan name fall back as well.
    const name = paperFileName(findProject(plan.project_id) ?? {}, plan.name || t('plan.which', 'Floor plan'))
    exportFloorPlanImage({ content, images: stage.images(), patch }, name, type).catch((error) => {
      reportError({ message: 'Export failed', error, source: 'floorplanExport' })
      showToast({ type: 'error', message: t('plan.exportFailed', 'The picture was not saved. Try again.') })
    })
  }
}
