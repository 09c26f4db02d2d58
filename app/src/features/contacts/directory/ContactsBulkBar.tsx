import { GitMerge, Pencil, Star, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { updateContacts } from '@/core/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { BulkBar, Button, ConfirmDialog } from '@/shared/components'
import { useMerge } from '../merge/useMerge'

interface ContactsBulkBarProps {
  selected: readonly Contact[]
  onClear: () => void
  onEdit: () => void
  onDelete: (contacts: readonly Contact[]) => void
}

/** What can be done with several contacts at once. */
export function ContactsBulkBar({ selected, onClear, onEdit, onDelete }: ContactsBulkBarProps) {
  const { t } = useTranslation()
  const { mergeInto } = useMerge()
  const [asksToMerge, setAsksToMerge] = useState(false)
  const areStarred = selected.every(({ isFavorite }) => isFavorite)
  return (
    <BulkBar count={selected.length} onClear={onClear}>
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
          mergeInto(selected)
          onClear()
        }}
      />
    </BulkBar>
  )
}
