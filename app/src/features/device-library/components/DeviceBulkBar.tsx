import { Columns3, Copy, FolderInput, Plus, Trash2 } from 'lucide-react'
import { categoryLabel, DEVICE_CATEGORIES, GROUPED_CATEGORIES } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { BulkBar, Button, DeleteButton, Menu } from '@/shared/components'
import type { LibraryItem } from '@/types'
import { useDeviceBulkActions } from '../hooks/useDeviceBulkActions'

interface DeviceBulkBarProps {
  devices: readonly LibraryItem[]
  selectedIds: readonly string[]
  onClear: () => void
  onAddToProject: (devices: readonly LibraryItem[]) => void
  onCompare: (devices: readonly LibraryItem[]) => void
}

const mostCompared = 4

export function DeviceBulkBar({
  devices,
  selectedIds,
  onClear,
  onAddToProject,
  onCompare,
}: DeviceBulkBarProps) {
  const { t } = useTranslation()
  const bulk = useDeviceBulkActions(devices)
  const ids = new Set(selectedIds)
  const selected = devices.filter(({ id }) => ids.has(id))
  const hasOwn = selected.some(({ isStock }) => !isStock)
  const canCompare = selected.length >= 2 && selected.length <= mostCompared
  const then = (action: () => void) => () => {
    action()
    onClear()
  }
  const ownOnly = hasOwn
    ? undefined
    : t('library.bulk.ownOnly', 'Only your own devices can be moved and deleted.')
  return (
    <BulkBar count={selected.length} onClear={onClear}>
      <Button size="sm" icon={Plus} onClick={then(() => onAddToProject(selected))}>
        {t('library.toProject', 'Add to project')}
      </Button>
      {canCompare && (
        <Button size="sm" icon={Columns3} onClick={() => onCompare(selected)}>
          {t('library.compare.action', 'Compare')}
        </Button>
      )}
      <Button size="sm" icon={Copy} onClick={then(() => bulk.handleBulkDuplicate(selectedIds))}>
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
              onSelect: then(() => bulk.handleBulkMove(selectedIds, category)),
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
          onDelete={then(() => bulk.handleBulkDelete(selectedIds))}
        />
      ) : (
        <Button size="sm" icon={Trash2} disabledReason={ownOnly}>
          {t('library.delete', 'Delete')}
        </Button>
      )}
    </BulkBar>
  )
}
