import { buildPackageDiagram } from '@/data/pdf/briefing/diagram'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { toIsoDay } from '@/shared/utils/dates'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import type { PowerCalculator } from './usePowerCalculatorState'

/** Hands over the plan as a PDF. */
export function useSavePowerPdf({ devices, power, cameraPackage }: PowerCalculator) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { progress, exportPdf } = useDocumentExport()
  const { camera, battery } = cameraPackage
  const save = () => {
    const name = `${t('powerCalculator.pdfTitle', 'Power Plan')} ${toIsoDay()}`
    const diagram = buildPackageDiagram(cameraPackage, deviceCatalog)
    return exportPdf(
      'powerPlan',
      { devices, power, camera, battery, diagram },
      toSafeFileName(name, 'power-plan'),
    )
  }
  return { isSaving: progress !== null, save }
}
