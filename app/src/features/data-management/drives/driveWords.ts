import { useTranslation } from '@/i18n'
import type { Drive } from './useDrives'

/** How a drive stands, in a few words. */
export function useDriveWord(): (
  drive: Pick<Drive, 'isOnline' | 'needsRepick' | 'permissionState'>,
) => string {
  const { t } = useTranslation()
  return ({ isOnline, needsRepick, permissionState }) =>
    isOnline
      ? t('dataManagement.drives.online', 'Connected')
      : permissionState === 'prompt' || permissionState === 'denied'
        ? t('dataManagement.drives.asks', 'Needs your permission')
        : needsRepick
          ? t('dataManagement.drives.gone', 'Not connected')
          : t('dataManagement.drives.looking', 'Looking for it')
}
