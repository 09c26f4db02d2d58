import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { exportTopic } from './exportFile'

/** Says of an exported paper how many pictures it lacks: whoever gets it would take it for whole. */
export function useMissingPictures() {
  const { tPlural } = useTranslation()
  return (count = 0) => {
    if (!count) return
    showToast({
      type: 'warning',
      topic: exportTopic,
      message: tPlural('common.pdf.missing', count, {
        one: 'The PDF lacks a picture that this device doesn’t have. Export again once you are online.',
        other:
          'The PDF lacks {count} pictures that this device doesn’t have. Export again once you are online.',
      }),
    })
  }
}
