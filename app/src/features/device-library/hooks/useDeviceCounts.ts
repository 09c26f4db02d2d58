import { useMemo } from 'react'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import type { LibraryItem } from '@/types'

/** How many devices there are, in figures and in words. */
export function useDeviceCounts(
  devices: readonly LibraryItem[],
  favoriteIds: ReadonlySet<string>,
  isLoading: boolean,
) {
  const { t, tPlural, locale } = useTranslation()
  return useMemo(() => {
    const ownDevices = devices.filter(({ isStock }) => !isStock)
    const { format } = numberFormat(locale)
    const words = [
      tPlural(
        'library.count',
        devices.length,
        { one: '{count} device', other: '{count} devices' },
        { count: format(devices.length) },
      ),
      ownDevices.length > 0 &&
        t('library.customCount', '{count} custom', { count: format(ownDevices.length) }),
    ]
    return {
      ownDevices,
      isCatalogMissing: !isLoading && ownDevices.length === devices.length,
      counts: {
        all: devices.length,
        favorites: devices.filter(({ id }) => favoriteIds.has(id)).length,
        own: ownDevices.length,
      },
      // The catalog takes a moment.
      summary: devices.length > 0 && words.filter(Boolean).join(', '),
    }
  }, [devices, favoriteIds, isLoading, t, tPlural, locale])
}
