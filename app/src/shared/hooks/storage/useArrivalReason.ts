import { useIsDownloaded } from '@/core/records'
import { useTranslation } from '@/i18n'

/** Why something has to wait that looks through everything: a new device doesn't have all yet. */
export function useArrivalReason(): string | undefined {
  const { t } = useTranslation()
  const isDownloaded = useIsDownloaded()
  return isDownloaded ? undefined : t('sync.arriving', 'Your data is still arriving on this device')
}
