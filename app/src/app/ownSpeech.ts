import type { Speech } from '@/data/notifications/words/speech'
import { getLocale, translate, translatePlural } from '@/i18n'

/** The language of whoever sits here. */
export const ownSpeech = (): Speech => ({ t: translate, tPlural: translatePlural, locale: getLocale() })
