/*
 * Edits one gear item of a rule: quantity, name, category, details and whether it counts per
 * camera. Each change is handed up as a copy of the item with the changed fields, and nothing is
 * kept here. For a rule that removes gear, only the name field and the remove button are left. A
 * quantity typed into the name is split off when the field loses focus.
 */
import { Camera, Trash2 } from 'lucide-react'
import type { RuleItem } from '@/data/auto-gear'
import { gearListPlaceOf } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { IconButton, Stepper, TextField, TypeaheadInput } from '@/shared/components'
import type { useNewRows } from '@/shared/hooks/projects/useNewRows'
import { splitTypedName } from '@/shared/utils/countedName'
import { mostOfRow } from '@/shared/utils/mostOfRow'
import { CategoryField } from './CategoryField'

interface RuleItemFieldsProps {
  item: RuleItem
  /** A rule that removes gear needs only names. */
  isNameOnly: boolean
  /**
   * Is asked again with the current name on each render, so the suggestions follow the typing.
   */
  suggest: ReturnType<typeof useNewRows>['find']
  /** Whether a device has this name. */
  isName: (text: string) => boolean
  /**
   * Gets a complete item each time, so the parent can replace the old one without merging.
   */
  onChange: (item: RuleItem) => void
  onRemove: () => void
}

/** One device that a rule adds or removes. */
export function RuleItemFields({
  item,
  isNameOnly,
  suggest,
  isName,
  onChange,
  onRemove,
}: RuleItemFieldsProps) {
  const { t } = useTranslation()
  return (
    <li className="gear">
      {!isNameOnly && (
        <Stepper
          aria-label={t('items.quantity', 'Quantity')}
          value={item.qty}
          onChange={(qty) => onChange({ ...item, qty })}
          max={mostOfRow}
        />
      )}
      <TypeaheadInput
        className="name"
        aria-label={t('autoGear.editor.gear', 'Gear')}
        placeholder={t('autoGear.editor.gear', 'Gear')}
        value={item.name}
        onChange={(name) => onChange({ ...item, name })}
        onBlur={() => {
          // Waits for the blur, because a text that is still being typed could be split too early.
          // `isName` goes along so that the split can check texts against real device names. In a
          // name-only row there is no quantity to fill, so the text stays as typed.
          const counted = isNameOnly ? undefined : splitTypedName(item.name, isName)
          // Name and quantity go up in one change. Two calls in a row would both start from the
          // same old `item`, and the second would undo the first.
          if (counted) onChange({ ...item, name: counted.name, qty: Number(counted.quantity) })
        }}
        suggestions={suggest(item.name)}
        onSelect={({ name, device }) =>
          onChange({ ...item, name, ...(device && { category: gearListPlaceOf(device).name }) })
        }
      />
      {!isNameOnly && (
        <>
          <CategoryField value={item.category} onChange={(category) => onChange({ ...item, category })} />
          <TextField
            className="notes"
            aria-label={t('autoGear.editor.details', 'Details')}
            placeholder={t('autoGear.editor.details', 'Details')}
            value={item.notes}
            onChange={(notes) => onChange({ ...item, notes })}
          />
          <IconButton
            data-edits
            icon={Camera}
            label={t('autoGear.editor.perCamera', 'One for each camera')}
            pressed={!!item.perCamera}
            onClick={() => {
              // Switching off takes the key out of the item instead of setting it to undefined.
              // Switching on stores an empty object, which is truthy and therefore already shows
              // the button as pressed.
              const { perCamera, ...rest } = item
              onChange((perCamera ? rest : { ...item, perCamera: {} }) as RuleItem)
            }}
          />
        </>
      )}
      <IconButton
        data-edits
        icon={Trash2}
        className="remove"
        label={t('autoGear.editor.removeGear', 'Remove {name}', { name: item.name })}
        onClick={onRemove}
      />
    </li>
  )
}
