import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { useScannedSet } from './useScannedSet'

/** A list has many categories: the person says which one takes the set. */
export default function ScannedSetNotice({ id, onClose }: { id: string; onClose: () => void }) {
  const { t } = useTranslation()
  const set = useScannedSet(id)
  return (
    <Notice tone={set ? 'info' : 'warning'} className="mx-4 mt-3" onClose={onClose}>
      {set
        ? t('scanner.chooseCategory', 'Press the scan button of a category to add {name} there.', {
            name: set.name,
          })
        : t('scanner.notFound', 'No matching item or set in this project.')}
    </Notice>
  )
}
