import { translate } from '@/i18n'
import { copyLink } from '@/shared/components/copyLink'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'

/** The link alone lets nobody in: only the invited address can accept. */
export async function copyInviteLink(inviteId: string): Promise<void> {
  await copyLink(`${getAppOrigin()}/invites?id=${inviteId}`, translate('ui.copied', 'Copied'))
}
