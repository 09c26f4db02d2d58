import type { Translate } from '@/i18n'

export interface RefusalText {
  title: string
  description: string
}

/** Why a link opens nothing more, for somebody who was sent it. Each kind of document adds its own reasons. */
export function linkRefusal(code: string, t: Translate): RefusalText {
  const askAgain = t('publicDocument.askAgain', 'Ask whoever sent it for a new one.')
  const titles: Readonly<Record<string, string>> = {
    expired: t('publicDocument.expired', 'This link has expired'),
    withdrawn: t('publicDocument.withdrawn', 'This link was withdrawn'),
  }
  const title = Object.hasOwn(titles, code) ? titles[code] : undefined
  return { title: title ?? t('publicDocument.missing', 'There is no such link'), description: askAgain }
}
