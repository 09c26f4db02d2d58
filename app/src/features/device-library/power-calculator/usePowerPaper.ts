import { buildPackageDiagram } from '@/data/pdf/briefing/diagram'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { toIsoDay } from '@/shared/utils/dates'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import type { PowerCalculator } from './usePowerCalculatorState'

/** Collects the power plan for its paper, and answers the file's name, too. */
export function usePowerPaper({ devices, power, cameraPackage }: PowerCalculator) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { camera, battery } = cameraPackage
  return () => {
    const name = `${t('powerCalculator.pdfTitle', 'Power Plan')} ${toIsoDay()}`
    const diagram = buildPackageDiagram(cameraPackage, deviceCatalog)
    return [{ devices, power, camera, battery, diagram }, toSafeFileName(name, 'power-plan')] as const
  }
}
