/*
 * Offers edit, status, duplicate and delete for the selected shots, and renders nothing while none
 * is selected. The selection belongs to the parent: ids come in as a prop, and onClear asks the
 * parent to empty them, which also takes the bar away.
 */
import { CircleDashed, Copy, Pencil } from 'lucide-react'
import { createPortal } from 'react-dom'
import { updateShots } from '@/core/preproduction'
import { shotStatuses } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { BulkBar, Button, DeleteButton, Menu, StatusMark } from '@/shared/components'
import { statusLabel, statusLevels } from './shotWords'
import type { ShotActions } from './useShotActions'

interface ShotBulkBarProps {
  ids: readonly string[]
  actions: ShotActions
  onEdit: (ids: readonly string[]) => void
  onClear: () => void
}

/** What can be done with all selected shots at once. */
export function ShotBulkBar({ ids, actions, onEdit, onClear }: ShotBulkBarProps) {
  const { t } = useTranslation()
  if (!ids.length) return null
  // The bar sits in the body, outside the layout of the grid. React events still bubble to the
  // React parents, so handlers on an element around this component see its clicks too.
  return createPortal(
    <BulkBar count={ids.length} onClear={onClear}>
      <Button icon={Pencil} onClick={() => onEdit(ids)}>
        {t('preproduction.shots.edit', 'Edit')}
      </Button>
      <Menu
        side="top"
        align="start"
        trigger={<Button icon={CircleDashed}>{t('preproduction.shots.status', 'Status')}</Button>}
        items={shotStatuses.map((status) => ({
          label: statusLabel(t, status),
          mark: <StatusMark level={statusLevels[status]} />,
          // One call covers all ids, under one description.
          onSelect: () =>
            updateShots(
              ids,
              { shot_status: status },
              { description: t('preproduction.shots.status', 'Status') },
            ),
        }))}
      />
      <Button icon={Copy} onClick={() => actions.duplicate(ids)}>
        {t('preproduction.shots.duplicate', 'Duplicate')}
      </Button>
      <DeleteButton
        label={t('preproduction.shots.deleteSelected', 'Delete selected shots')}
        onDelete={() => {
          // Removal goes first, with the ids of this render; clearing then drops a selection whose
          // shots are gone.
          actions.remove(ids)
          onClear()
        }}
      />
    </BulkBar>,
    document.body,
  )
}
