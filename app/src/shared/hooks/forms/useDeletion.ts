import { inOneStep, offerUndo } from '@/core/records'
import { useTranslation } from '@/i18n'

/** Deletes from a list, all that goes along in one step, and offers a way back. */
export function useDeletion() {
  const { t } = useTranslation()
  return (name: string | undefined, remove: () => void) => {
    const description = t('accounting.deleted', '{name} deleted', { name: name ?? '' })
    offerUndo(description, inOneStep(remove, { description }))
  }
}
