import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Saves a paper, and says where that did not work. */
export function useDownload() {
  const { t } = useTranslation()
  return (make: () => Promise<void>): void =>
    void make().catch(() =>
      showToast({
        type: 'error',
        message: t('orderPapers.noPaper', 'The PDF could not be made'),
        code: 'PDF_GENERATION_FAILED',
      }),
    )
}
