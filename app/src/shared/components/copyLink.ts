import { writeText } from '@/data/native'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Puts a link on the clipboard. Where that is refused it stays on the screen, to be selected by hand. */
export const copyLink = (
  link: string,
  message = translate('sharing.link.copied', 'Link copied'),
): Promise<unknown> =>
  writeText(link).then(
    () => showToast({ type: 'success', message }),
    () => showToast({ type: 'warning', message: link, persist: true }),
  )
