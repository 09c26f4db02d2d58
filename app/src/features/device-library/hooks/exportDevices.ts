import { exportDevicesToCsv } from '@/data/devices'
import { getLocale, type Translate, translatePlural } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { toIsoDay } from '@/shared/utils/dates'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { LibraryItem } from '@/types'

/** Saves devices as a CSV file that the import reads again. */
export async function exportDevices(devices: readonly LibraryItem[], t: Translate): Promise<void> {
  try {
    const { status } = await saveFile(
      csvBlob(exportDevicesToCsv(devices, getLocale())),
      `devices_${toIsoDay()}.csv`,
    )
    if (status === 'saved') {
      showToast({
        type: 'success',
        message: translatePlural('library.exported', devices.length, {
          one: '{count} device exported',
          other: '{count} devices exported',
        }),
      })
    }
  } catch (error) {
    reportError({ message: 'The devices could not be exported', error, source: 'exportDevices' })
    showToast({
      type: 'error',
      code: 'FILE_NOT_SAVED',
      message: t('library.exportFailed', 'The file was not saved. Try again.'),
    })
  }
}
