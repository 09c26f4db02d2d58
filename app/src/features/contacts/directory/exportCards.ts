import { writeVCards } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { getLocale, type Translate } from '@/i18n'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { toSafeFileName } from '@/shared/utils/io/fileName'

/** Hands contacts over to phones and mail programs, as one file. */
export async function exportCards(contacts: readonly Contact[], t: Translate): Promise<void> {
  const [first, ...others] = contacts
  const name = first && !others.length ? first.name : t('contacts.title', 'Contacts')
  const cards = new Blob([writeVCards(contacts, getLocale())], { type: 'text/vcard;charset=utf-8' })
  try {
    await exportFile(cards, `${toSafeFileName(name)}.vcf`)
  } catch (error) {
    reportError({ message: 'The contacts could not be exported', error, source: 'exportCards' })
    showToast({
      type: 'error',
      code: 'FILE_NOT_SAVED',
      message: t('contacts.export.failed', 'The file was not saved. Try again.'),
    })
  }
}
