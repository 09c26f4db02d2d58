import { Plus, X } from 'lucide-react'
import { useEffect, useRef } from 'react'
import type { RentalTransactionItem } from '@/data/records/rentalTransactions'
import { dailyAmountOf, type ItemGroup } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { SortableItem } from '@/shared/components/SortableItem'
import { formatSum } from '@/shared/components/sales'
import { isComposing } from '@/shared/utils/isComposing'
import { type GroupFields, headOf } from './lineEdits'

interface GroupHeadProps {
  group: ItemGroup<RentalTransactionItem>
  /** The first group: nothing can be dropped above it. */
  isFirst: boolean
  /** Gear that is added next comes into this group. */
  isTarget: boolean
  /** The group was just added: its name is typed first. */
  isNew: boolean
  onChange: (fields: GroupFields) => void
  onTarget: (isTarget: boolean) => void
  onRemove: () => void
}

/** The name of a group and its note, with what its lines cost a day. */
export function GroupHead({ group, isFirst, isTarget, isNew, onChange, onTarget, onRemove }: GroupHeadProps) {
  const { t, locale } = useTranslation()
  const { name, notes, items, isUncategorized } = group
  const nameField = useRef<HTMLInputElement>(null)
  useEffect(() => {
    if (!isNew) return
    nameField.current?.focus()
    nameField.current?.select()
  }, [isNew])
  const place = {
    as: 'li',
    id: headOf(group),
    isFixed: true,
    disabled: isFirst,
    className: 'group-head',
  } as const
  if (isUncategorized) {
    return (
      <SortableItem {...place}>
        <b>{name}</b>
        <span className="muted">{items.length}</span>
        <Sum items={items} locale={locale} />
      </SortableItem>
    )
  }
  return (
    <SortableItem {...place}>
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
      {items.length ? (
        <Sum items={items} locale={locale} />
      ) : (
        <IconButton
          size="sm"
          icon={X}
          label={t('subrentals.form.removeGroup', 'Remove {group}', { group: name })}
          onClick={onRemove}
        />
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
