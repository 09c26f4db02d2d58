import { Columns3, Copy, FolderInput, Package, Plus, Trash2 } from 'lucide-react'
import { categoryLabel, DEVICE_CATEGORIES, GROUPED_CATEGORIES } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, Menu } from '@/shared/components'
import type { LibraryItem } from '@/types'
import { useDeviceBulkActions } from '../hooks/useDeviceBulkActions'

interface DeviceBulkActionsProps {
  selected: readonly LibraryItem[]
  onDone: () => void
  onAddToProject: (devices: readonly LibraryItem[]) => void
  onAddToOwned: (devices: readonly LibraryItem[]) => void
  onCompare: (devices: readonly LibraryItem[]) => void
}

const mostCompared = 4

/** What can be done with several devices at once. */
export function DeviceBulkActions({
  selected,
  onDone,
  onAddToProject,
  onAddToOwned,
  onCompare,
}: DeviceBulkActionsProps) {
  const { t } = useTranslation()
  const bulk = useDeviceBulkActions()
  const ids = selected.map(({ id }) => id)
  const hasOwn = selected.some(({ isStock }) => !isStock)
  const canCompare = selected.length >= 2 && selected.length <= mostCompared
  const then = (action: () => void) => () => {
    action()
    onDone()
  }
  const ownOnly = hasOwn
    ? undefined
    : t('library.bulk.ownOnly', 'Only your own devices can be moved and deleted.')
  return (
    <>
      <Button size="sm" icon={Plus} onClick={then(() => onAddToProject(selected))}>
        {t('library.toProject', 'Add to project')}
      </Button>
      <Button size="sm" icon={Package} onClick={then(() => onAddToOwned(selected))}>
        {t('library.owned.title', 'Add to Owned Gear')}
      </Button>
      {canCompare && (
        <Button size="sm" icon={Columns3} onClick={() => onCompare(selected)}>
          {t('library.compare.action', 'Compare')}
        </Button>
      )}
      <Button size="sm" icon={Copy} onClick={then(() => bulk.handleBulkDuplicate(selected))}>
        {t('library.duplicate', 'Duplicate')}
      </Button>
      {hasOwn ? (
        <Menu
          side="top"
          trigger={
            <Button size="sm" icon={FolderInput}>
              {t('library.bulk.move', 'Move')}
            </Button>
          }
          items={DEVICE_CATEGORIES.filter((category) => !GROUPED_CATEGORIES.includes(category))
            .map((category) => ({
              label: categoryLabel(t, category),
              onSelect: then(() => bulk.handleBulkMove(ids, category)),
            }))
            .sort((a, b) => a.label.localeCompare(b.label))}
        />
      ) : (
        <Button size="sm" icon={FolderInput} disabledReason={ownOnly}>
          {t('library.bulk.move', 'Move')}
        </Button>
      )}
      {hasOwn ? (
        <DeleteButton
          size="sm"
          label={t('library.bulk.delete', 'Delete selected devices')}
          onDelete={then(() => bulk.handleBulkDelete(ids))}
        />
      ) : (
        <Button size="sm" icon={Trash2} disabledReason={ownOnly}>
          {t('library.delete', 'Delete')}
        </Button>
      )}
    </>
  )
}
