import { ArrowDown, ArrowUp, Ellipsis, Plus, Trash2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import type { RentalTransactionItem } from '@/data/records/rentalTransactions'
import { dailyAmountOf, type ItemGroup } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { ConfirmDialog, IconButton, Menu } from '@/shared/components'
import { Grip } from '@/shared/components/Grip'
import { SortableItem } from '@/shared/components/SortableItem'
import { formatSum } from '@/shared/components/sales'
import { isComposing } from '@/shared/utils/isComposing'
import { type GroupFields, headOf } from './lineEdits'

interface GroupHeadProps {
  group: ItemGroup<RentalTransactionItem>
  canMove: { up: boolean; down: boolean }
  /** Gear that is added next comes into this group. */
  isTarget: boolean
  /** The group was just added: its name is typed first. */
  isNew: boolean
  onChange: (fields: GroupFields) => void
  onTarget: (isTarget: boolean) => void
  onMove: (step: -1 | 1) => void
  onRemove: () => void
}

/** The name of a group and its note, with what its lines cost a day. */
export function GroupHead({
  group,
  canMove,
  isTarget,
  isNew,
  onChange,
  onTarget,
  onMove,
  onRemove,
}: GroupHeadProps) {
  const { t, locale } = useTranslation()
  const { name, notes, items, isUncategorized } = group
  const [asksFirst, setAsksFirst] = useState(false)
  const nameField = useRef<HTMLInputElement>(null)
  useEffect(() => {
    if (!isNew) return
    nameField.current?.focus()
    nameField.current?.select()
  }, [isNew])
  const place = { as: 'li', id: headOf(group), className: 'group-head' } as const
  if (isUncategorized) {
    return (
      <SortableItem {...place} isFixed>
        <b>{name}</b>
        <span className="muted">{items.length}</span>
        <Sum items={items} locale={locale} />
      </SortableItem>
    )
  }
  return (
    <SortableItem {...place}>
      {({ listeners }) => (
        <>
          <Grip of={name} {...listeners} />
          <input
            ref={nameField}
            className="ui-bare-input"
            aria-label={t('subrentals.form.groupName', 'Name of the group')}
            value={name}
            onChange={(event) => onChange({ name: event.target.value })}
            onKeyDown={(event) => {
              if (event.key !== 'Enter' || isComposing(event)) return
              // Enter would save the whole sub-rental.
              event.preventDefault()
              onTarget(true)
            }}
          />
          <span className="muted">{items.length}</span>
          <IconButton
            size="sm"
            icon={Plus}
            label={t('subrentals.form.addTo', 'Add gear to {group}', { group: name })}
            pressed={isTarget}
            onClick={() => onTarget(!isTarget)}
          />
          <textarea
            className="ui-bare-input"
            rows={1}
            aria-label={t('subrentals.form.groupNote', 'Note on {group}, on all documents', { group: name })}
            placeholder={t('subrentals.form.groupNoteHint', 'Note')}
            value={notes}
            onChange={(event) => onChange({ notes: event.target.value })}
          />
          {items.length > 0 && <Sum items={items} locale={locale} />}
          <Menu
            trigger={
              <IconButton
                size="sm"
                icon={Ellipsis}
                label={t('subrentals.form.groupMenu', 'Actions for {group}', { group: name })}
              />
            }
            items={[
              canMove.up && {
                label: t('provider.moveUp', 'Move up'),
                icon: ArrowUp,
                onSelect: () => onMove(-1),
              },
              canMove.down && {
                label: t('provider.moveDown', 'Move down'),
                icon: ArrowDown,
                onSelect: () => onMove(1),
              },
              {
                label: t('subrentals.form.deleteGroup', 'Delete group'),
                icon: Trash2,
                danger: true,
                onSelect: () => (items.length ? setAsksFirst(true) : onRemove()),
              },
            ]}
          />
          <ConfirmDialog
            isOpen={asksFirst}
            isDestructive
            title={t('subrentals.form.deleteGroupOf', 'Delete {group}?', { group: name })}
            message={t('subrentals.form.deleteGroupText', 'Its gear stays, under “Uncategorized”.')}
            confirmText={t('subrentals.form.deleteGroup', 'Delete group')}
            onCancel={() => setAsksFirst(false)}
            onConfirm={() => {
              setAsksFirst(false)
              onRemove()
            }}
          />
        </>
      )}
    </SortableItem>
  )
}

const Sum = ({ items, locale }: { items: readonly RentalTransactionItem[]; locale: string }) => (
  <span className="sum">
    {formatSum(
      items.reduce((sum, line) => sum + dailyAmountOf(line), 0),
      locale,
    )}
  </span>
)
