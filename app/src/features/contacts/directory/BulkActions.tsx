import { FileDown, GitMerge, Pencil, Star, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { updateContacts } from '@/core/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog } from '@/shared/components'
import { useMerge } from '../merge/useMerge'
import { exportCards } from './exportCards'

interface BulkActionsProps {
  selected: readonly Contact[]
  onDone: () => void
  onEdit: () => void
  onDelete: (contacts: readonly Contact[]) => void
}

/** What can be done with several contacts at once. */
export function BulkActions({ selected, onDone, onEdit, onDelete }: BulkActionsProps) {
  const { t } = useTranslation()
  const { mergeInto, dialog } = useMerge()
  const [asksToMerge, setAsksToMerge] = useState(false)
  const areStarred = selected.every(({ isFavorite }) => isFavorite)
  return (
    <>
      <Button size="sm" icon={Pencil} onClick={onEdit}>
        {t('contacts.edit', 'Edit')}
      </Button>
      <Button
        size="sm"
        icon={Star}
        onClick={() =>
          updateContacts(
            selected.map(({ id }) => id),
            { isFavorite: !areStarred },
          )
        }
      >
        {areStarred ? t('contacts.unstar', 'Unstar') : t('contacts.star', 'Star')}
      </Button>
      {selected.length > 1 && (
        <Button size="sm" icon={GitMerge} onClick={() => setAsksToMerge(true)}>
          {t('contacts.merge.action', 'Merge')}
        </Button>
      )}
      <Button size="sm" icon={FileDown} onClick={() => void exportCards(selected, t)}>
        {t('contacts.export.action', 'Export vCard')}
      </Button>
      <Button size="sm" icon={Trash2} onClick={() => onDelete(selected)}>
        {t('contacts.delete', 'Delete')}
      </Button>
      <ConfirmDialog
        isOpen={asksToMerge}
        title={t('contacts.merge.selected', 'Are these the same person?')}
        message={selected.map(({ name }) => name).join(', ')}
        confirmText={t('contacts.merge.action', 'Merge')}
        onCancel={() => setAsksToMerge(false)}
        onConfirm={() => {
          setAsksToMerge(false)
          mergeInto(selected, onDone)
        }}
      />
      {dialog}
    </>
  )
}
