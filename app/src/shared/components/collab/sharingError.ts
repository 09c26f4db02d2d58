import type { Translate } from '@/i18n'
import { isRecord } from '@/shared/utils/plain'

/** What a refusal of the server means for whoever asked. */
export function sharingError(t: Translate, error: unknown): string {
  const { code, message } = isRecord(error) ? error : {}
  if (code === 'project_taken')
    return t('sharing.error.taken', 'This project belongs to somebody else. Share a copy of it.')
  if (code === 'no_such_invite')
    return t('sharing.error.noInvite', 'This invitation is for another address, was answered, or has ended.')
  if (/consent_required/.test(String(message)))
    return t('sharing.error.consent', 'Sharing needs cloud sync. You can allow it in the settings.')
  if (code)
    return t('sharing.error.refused', 'The server did not accept this. Reload the page and try again.')
  return t('sharing.error.offline', 'The server cannot be reached. Try again.')
}
