import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/**
 * For a file that only another device has. Nobody is told to wait for it: the server may have refused it, and then it
 * never comes.
 */
export const sayMissingFile = (name: string) =>
  showToast({
    type: 'warning',
    message: translate(
      'documents.notHere',
      '{name} is not on this device, and can’t be fetched now. It lies where it was added.',
      { name },
    ),
  })
