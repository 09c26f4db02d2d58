import { GripVertical } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { SortableItem } from '@/shared/components/SortableItem'
import './SortableChecklistItem.css'

interface SortableChecklistItemProps {
  id: string
  disabled?: boolean
  children: ReactNode
}

/** A row with a handle before its content; without one where nobody may sort. */
export function SortableChecklistItem({ id, disabled = false, children }: SortableChecklistItemProps) {
  const { t } = useTranslation()
  return (
    <SortableItem id={id} disabled={disabled}>
      {({ listeners }) => (
        <div className="check-row">
          {disabled ? (
            <span />
          ) : (
            <button
              type="button"
              {...listeners}
              className="ui-grip"
              aria-label={t('common.dragToReorder', 'Drag to reorder')}
            >
              <GripVertical />
            </button>
          )}
          {children}
        </div>
      )}
    </SortableItem>
  )
}
