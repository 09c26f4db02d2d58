/*
 * Tells what to do with a gear set that was scanned before a category was known. If the project
 * has categories, it asks for the scan button of one; if it has none, it offers a button that
 * makes the first and puts the result into the view's scanningFor. A set that can't be found gives
 * a warning instead.
 */
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useGearList, useHolder } from '../gearListView'
import { useFirstCategory } from './useFirstCategory'
import { useScannedSet } from './useScannedSet'

/** A list has many categories: the person says which one takes the set. One without any gets its first. */
export default function ScannedSetNotice({ id, onClose }: { id: string; onClose: () => void }) {
  const { t } = useTranslation()
  const { view } = useGearList()
  const set = useScannedSet(id)
  // True as well while there is no project, since undefined differs from 0, so the button for a
  // first category appears only for a list known to be empty.
  const hasCategory = useHolder((project) => project?.categories.length !== 0)
  const addCategory = useFirstCategory()
  return (
    <Notice
      tone={set ? 'info' : 'warning'}
      className="mx-4 mt-3"
      title={!hasCategory && set?.name}
      actions={
        set &&
        !hasCategory && (
          <Button data-edits size="sm" onClick={() => view.setState({ scanningFor: addCategory() })}>
            {t('scanner.addSet', 'Add {name}', { name: set.name })}
          </Button>
        )
      }
      onClose={onClose}
    >
      {set
        ? hasCategory &&
          t('scanner.chooseCategory', 'Press the scan button of a category to add {name} there.', {
            name: set.name,
          })
        : t('scanner.notFound', 'No matching item or set in this project.')}
    </Notice>
  )
}
