import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { toIsoDay } from '@/shared/utils/dates'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { PowerCalculator } from './usePowerCalculatorState'

/** Hands over the plan as a PDF. */
export function useSavePowerPdf(calculator: PowerCalculator) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const [isSaving, setIsSaving] = useState(false)
  const save = async () => {
    setIsSaving(true)
    try {
      // The generator is heavy and most visits need none.
      const { createPowerPdf } = await import('./powerPdf')
      const blob = await createPowerPdf(t, calculator, deviceCatalog)
      const name = `${t('powerCalculator.pdfTitle', 'Power Plan')} ${toIsoDay()}`
      await saveFile(blob, `${toSafeFileName(name, 'power-plan')}.pdf`)
    } catch (error) {
      reportError({ message: 'Power plan export failed', error, source: 'useSavePowerPdf' })
      showToast({
        type: 'error',
        message: t('powerCalculator.exportFailed', 'The PDF was not made. Try again.'),
      })
    } finally {
      setIsSaving(false)
    }
  }
  return { isSaving, save }
}
