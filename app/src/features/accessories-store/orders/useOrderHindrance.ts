import { useQuery } from '@/core/query'
import { loadBackendConfig } from '@/data/backendClient'
import { useTranslation } from '@/i18n'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'

/** Why nobody can order now; undefined where one can. */
export function useOrderHindrance(): string | undefined {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const { data } = useQuery({
    queryKey: 'takes-orders',
    queryFn: async () => (await loadBackendConfig())?.takesOrders === true,
  })
  // Without a network nobody may know yet whether the installation takes orders.
  if (offline) return offline
  return data === false ? t('store.noOrdersTaken', 'This installation takes no orders.') : undefined
}
