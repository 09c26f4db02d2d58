import { updateRecords } from '@/core/records'
import { templates } from '@/data/records/templates'
import { translate, translatePlural } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { showToast, type ToastType } from '@/shared/services/showToast'
import { readTemplates } from './readTemplates'

/** Puts the templates of a file in front of the others; answers how many there were, 0 on failure. */
export function importTemplatesFromJson(text: string, setStatus?: (text: string) => void): number {
  const say = (type: ToastType, message: string) => {
    setStatus?.(message)
    showToast({ type, message, ...(type === 'error' && { code: 'INVALID_FORMAT' as const }) })
  }
  try {
    const imported = readTemplates(text)
    if (!imported.length) {
      say('warning', translate('status.importNoTemplates', 'No valid templates found in file.'))
      return 0
    }
    updateRecords(templates, (others) => [...imported, ...others])
    const count = imported.length
    say(
      'success',
      translatePlural('status.templatesImported', count, {
        one: '{count} template(s) imported.',
        other: '{count} template(s) imported.',
      }),
    )
    return count
  } catch (error) {
    reportWarn({ message: 'A template file could not be read', error, source: 'importTemplatesFromJson' })
    say('error', translate('status.importFailed', 'Failed to parse template file.'))
    return 0
  }
}
