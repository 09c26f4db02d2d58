/*
 * Lists worn gear in a confirm dialog, each item with its condition and, if there is one, the note
 * of the last entry in its condition log. It decides nothing itself: the caller filters the items
 * and acts on the answer.
 */
import { conditionOf } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '../ConfirmDialog'
import { Facts } from '../Facts'
import { conditionLabel } from '../gearStateWords'

interface WornGearQuestionProps {
  /** The worn items, with what people call them. */
  items: readonly { name: string; item: OwnedGearItem }[]
  /**
   * `GearPicker` then hands on everything that was chosen, not just the worn items listed here.
   */
  onConfirm: () => void
  /**
   * `GearPicker` drops the pending choice and draws its list again, without calling `onPick`.
   */
  onCancel: () => void
}

/** Asked before gear goes out that is damaged or only fair. */
export function WornGearQuestion({ items, onConfirm, onCancel }: WornGearQuestionProps) {
  const { t, tPlural } = useTranslation()
  return (
    <ConfirmDialog
      isOpen
      title={tPlural(
        'gearPicker.wornTitle',
        items.length,
        { one: 'Take {name} along as it is?', other: 'Take these {count} items along as they are?' },
        { name: items[0]?.name ?? '' },
      )}
      confirmText={t('gearPicker.takeWorn', 'Take it along')}
      onConfirm={onConfirm}
      onCancel={onCancel}
    >
      <Facts>
        {items.map(({ name, item }) => (
          <li key={item.id}>
            <span className="clip">{name}</span>
            <span className="secondary">
              {[conditionLabel(t, conditionOf(item)), item.condition_log?.at(-1)?.notes]
                .filter(Boolean)
                .join(': ')}
            </span>
          </li>
        ))}
      </Facts>
    </ConfirmDialog>
  )
}
