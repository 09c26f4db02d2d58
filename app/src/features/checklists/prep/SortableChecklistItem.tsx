import type { ReactNode } from 'react'
import { Grip } from '@/shared/components/Grip'
import { SortableItem } from '@/shared/components/SortableItem'
import './SortableChecklistItem.css'

interface SortableChecklistItemProps {
  id: string
  disabled?: boolean
  children: ReactNode
}

/** A row with a handle before its content; without one where nobody may sort. */
export function SortableChecklistItem({ id, disabled = false, children }: SortableChecklistItemProps) {
  return (
    <SortableItem id={id} disabled={disabled}>
      {({ listeners }) => (
        <div className="check-row">
          {disabled ? <span /> : <Grip {...listeners} />}
          {children}
        </div>
      )}
    </SortableItem>
  )
}
