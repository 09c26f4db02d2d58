import { writeText } from '@/data/native'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'

/** The link alone lets nobody in: only the invited address can accept. */
export async function copyInviteLink(inviteId: string): Promise<void> {
  const link = `${getAppOrigin()}/invites?id=${inviteId}`
  await writeText(link).then(
    () => showToast({ type: 'success', message: translate('ui.copied', 'Copied') }),
    () => showToast({ message: link, persist: true }), // it can be selected by hand
  )
}
