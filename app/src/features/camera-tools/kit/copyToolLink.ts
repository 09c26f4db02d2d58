import { translate } from '@/i18n'
import { copyLink } from '@/shared/components/copyLink'
import { showToast } from '@/shared/services/showToast'

/** Takes the link of `useToolSetup`; null is one that is too long. */
export function copyToolLink(link: string | null): void {
  if (link) void copyLink(link)
  else {
    showToast({
      type: 'warning',
      message: translate('cameraTools.linkTooLong', 'This setup is too long for a link'),
    })
  }
}
