import { limits } from '@/data/recordCheck'
import type { Translate } from '@/i18n'
import { getFormattingLocale, numberFormat } from '@/shared/utils/numberFormat'

/** Says that a text is too long to be stored: other devices would refuse its record. */
export function findTooLong(t: Translate, text = ''): string | false {
  if (text.length <= limits.longText) return false
  const { format } = numberFormat(getFormattingLocale() ?? 'en')
  return t('ui.field.tooLong', 'That is too long: {most} characters fit in here, and these are {length}.', {
    most: format(limits.longText),
    length: format(text.length),
  })
}
