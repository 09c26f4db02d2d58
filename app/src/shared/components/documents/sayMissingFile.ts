import type { FileRefusal } from '@/data/cloud-storage/isUnfit'
import { type Translate, translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Why a file never comes from the device where it was added. */
export const wordRefusal = (t: Translate, refusal: FileRefusal): string =>
  refusal === 'harmful'
    ? t(
        'documents.harmful',
        'The server found malware in this file, so it doesn’t come to this device. Ask for another copy.',
      )
    : t(
        'documents.refused',
        'The server doesn’t take this file. It is only on the device where it was added: save a copy there.',
      )

/**
 * For a file that only another device has. Nobody is told to wait for it: not every record notes that the server has
 * refused its file, and then that never comes.
 */
export const sayMissingFile = (name: string, refusal?: FileRefusal) =>
  showToast({
    type: 'warning',
    message: refusal
      ? wordRefusal(translate, refusal)
      : translate(
          'documents.notHere',
          '{name} is not on this device, and can’t be fetched now. It lies where it was added.',
          { name },
        ),
  })
