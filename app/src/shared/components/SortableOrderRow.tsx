import { Grip } from './Grip'
import { SortableItem } from './SortableItem'
import './SortableOrderRow.css'

// Heavy, as `SortableItem` is: import it by its own path.

interface SortableOrderRowProps {
  id: string
  label: string
  /** Place in the list, counted from 1. */
  position: number
  disabled?: boolean
}

/** One entry of a list whose order is the setting; stands in a `SortableList`. */
export function SortableOrderRow({ id, label, position, disabled = false }: SortableOrderRowProps) {
  return (
    <SortableItem id={id} disabled={disabled} className="ui-order-row">
      {({ listeners }) => (
        <>
          <Grip of={label} disabled={disabled} {...listeners} />
          <span className="ui-position">{position}</span>
          <span className="grow clip" title={label}>
            {label}
          </span>
        </>
      )}
    </SortableItem>
  )
}
