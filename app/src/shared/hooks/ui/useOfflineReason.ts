import { useTranslation } from '@/i18n'
import { useOnlineStatus } from './useOnlineStatus'

/** Why a button that asks the server is disabled; undefined with a network. */
export function useOfflineReason(): string | undefined {
  const { t } = useTranslation()
  return useOnlineStatus() ? undefined : t('ui.needsNetwork', 'You are offline: this needs a network')
}
