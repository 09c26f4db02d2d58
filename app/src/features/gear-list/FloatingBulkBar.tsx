import { CircleDashed, Copy, ListTree, Pencil, UserRound, Video } from 'lucide-react'
import { createPortal } from 'react-dom'
import { useTranslation } from '@/i18n'
import { BulkBar, Button, DeleteButton, Menu } from '@/shared/components'
import type { GearItem } from '@/types'
import { findItems } from './findRows'
import { useGearList, useHolder } from './gearListView'
import { useItemMenu } from './rows/useItemMenu'

interface FloatingBulkBarProps {
  selectedItems: ReadonlySet<string>
}

/** What can be done with all selected rows; stays above the list, wherever it is scrolled. */
export function FloatingBulkBar({ selectedItems }: FloatingBulkBarProps) {
  const { t } = useTranslation()
  const { view, actions } = useGearList()
  const menu = useItemMenu()
  const sharedCount = useHolder((project) => {
    if (!selectedItems.size) return 0
    const isShared = ({ providerAssignments = [] }: GearItem) => providerAssignments.length > 1
    return findItems(project, selectedItems).filter(isShared).length
  })
  if (!selectedItems.size || typeof document === 'undefined') return null
  const ids = [...selectedItems]
  const clear = () => view.setState({ selected: new Set() })
  return createPortal(
    <section aria-label={t('bulkOperations.floatingLabel', 'Bulk actions')}>
      <BulkBar
        count={ids.length}
        detail={
          sharedCount > 0 && t('bulkOperations.shared', '{count} shared by providers', { count: sharedCount })
        }
        onClear={clear}
      >
        <Menu
          side="top"
          align="start"
          items={menu.status(ids)}
          trigger={<Button icon={CircleDashed}>{t('items.status', 'Status')}</Button>}
        />
        <Button
          icon={UserRound}
          onClick={(event) =>
            view.setState({ menu: { kind: 'provider', itemIds: ids, anchor: event.currentTarget } })
          }
        >
          {t('provider.add', 'Provider')}
        </Button>
        <Menu
          side="top"
          align="start"
          items={menu.cameras(ids)}
          trigger={<Button icon={Video}>{t('gearList.cameras', 'Cameras')}</Button>}
        />
        <Menu
          side="top"
          align="start"
          items={menu.places(ids)}
          trigger={<Button icon={ListTree}>{t('gearList.moveTo', 'Move to')}</Button>}
        />
        <Button icon={Pencil} onClick={() => view.setState({ dialogIds: ids })}>
          {t('gearList.edit', 'Edit')}
        </Button>
        <Button icon={Copy} onClick={() => actions.duplicate(ids)}>
          {t('gearList.duplicateItem', 'Duplicate')}
        </Button>
        <DeleteButton
          label={t('gearList.deleteSelected', 'Delete selected items')}
          onDelete={() => actions.remove(ids)}
        />
      </BulkBar>
    </section>,
    document.body,
  )
}
