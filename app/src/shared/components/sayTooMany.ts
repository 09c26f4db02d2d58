import type { Translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { mostOfRow } from '@/shared/utils/mostOfRow'

/** Says why a number was not taken as a quantity. */
export function sayTooMany(t: Translate): void {
  showToast({
    topic: 'too-many',
    type: 'warning',
    message: t('items.tooMany', 'That is no quantity: a row takes at most {most}.', { most: mostOfRow }),
  })
}
