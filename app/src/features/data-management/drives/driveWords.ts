/*
 * Puts the state of a drive into words, and the first match wins: connected, then permission, then
 * a folder that is gone. What remains, such as a drive probed without a handle, reads as still
 * being looked for.
 */
import { useTranslation } from '@/i18n'
import type { Drive } from './useDrives'

/** How a drive stands, in a few words. */
export function useDriveWord(): (
  drive: Pick<Drive, 'isOnline' | 'needsRepick' | 'permissionState'>,
) => string {
  const { t } = useTranslation()
  return ({ isOnline, needsRepick, permissionState }) => {
    if (isOnline) return t('dataManagement.drives.online', 'Connected')
    if (permissionState === 'prompt' || permissionState === 'denied')
      return t('dataManagement.drives.asks', 'Needs your permission')
    if (needsRepick) return t('dataManagement.drives.gone', 'Not connected')
    return t('dataManagement.drives.looking', 'Looking for it')
  }
}
