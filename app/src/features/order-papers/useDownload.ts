import { useTranslation } from '@/i18n'
import { sayExported } from '@/shared/hooks/documents/exportFile'
import { showToast } from '@/shared/services/showToast'

/** Saves a paper, and says how that went. */
export function useDownload() {
  const { t } = useTranslation()
  return async (make: () => Promise<boolean>): Promise<void> => {
    try {
      if (await make()) sayExported()
    } catch {
      // Whoever makes papers has logged it.
      showToast({
        type: 'error',
        message: t('orderPapers.noPaper', 'The PDF could not be made'),
        code: 'PDF_GENERATION_FAILED',
      })
    }
  }
}
