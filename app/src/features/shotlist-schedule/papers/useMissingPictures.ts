import { useTranslation } from '@/i18n'
import { exportTopic } from '@/shared/hooks/documents/exportFile'
import { showToast } from '@/shared/services/showToast'

/** Says of an exported paper how many pictures it lacks: whoever gets it would take it for whole. */
export function useMissingPictures() {
  const { tPlural } = useTranslation()
  return (count: number) => {
    if (!count) return
    showToast({
      type: 'warning',
      topic: exportTopic,
      message: tPlural('preproduction.paper.missing', count, {
        one: 'Exported without a picture that this device doesn’t have. Export again once you are online.',
        other:
          'Exported without {count} pictures that this device doesn’t have. Export again once you are online.',
      }),
    })
  }
}
