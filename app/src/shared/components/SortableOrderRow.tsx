import { GripVertical } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { SortableItem } from './SortableItem'
import './SortableOrderRow.css'

// Heavy, as `SortableItem` is: import it by its own path.

interface SortableOrderRowProps {
  id: string
  label: string
  /** Counted from 1. */
  position: number
  disabled?: boolean
}

/** One entry of a list whose order is the setting; stands in a `SortableList`. */
export function SortableOrderRow({ id, label, position, disabled = false }: SortableOrderRowProps) {
  const { t } = useTranslation()
  return (
    <SortableItem id={id} disabled={disabled} className="ui-order-row">
      {({ listeners }) => (
        <>
          <button
            type="button"
            className="ui-grip"
            aria-label={`${t('common.dragToReorder', 'Drag to reorder')}: ${label}`}
            disabled={disabled}
            {...listeners}
          >
            <GripVertical />
          </button>
          <span className="ui-position">{position}</span>
          <span className="grow clip" title={label}>
            {label}
          </span>
        </>
      )}
    </SortableItem>
  )
}
