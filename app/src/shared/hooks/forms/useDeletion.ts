import { useTranslation } from '@/i18n'
import { stepWithUndo } from '../projects/stepWithUndo'

/** Deletes from a list, all that goes along in one step, and offers a way back. */
export function useDeletion() {
  const { t } = useTranslation()
  return (name: string | undefined, remove: () => void) =>
    stepWithUndo(t('accounting.deleted', '{name} deleted', { name: name ?? '' }), remove)
}
