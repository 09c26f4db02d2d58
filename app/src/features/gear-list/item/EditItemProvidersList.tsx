/*
 * Lists the providers of one row, each with its quantity, a button to remove it, any warning about
 * a clash and its request button. Changes are not stored here but reported by assignment id, or by
 * two positions when the order changes. The sortable list reports a whole new order, which
 * movedEntry boils down to the single move that the caller expects.
 */
import { GripVertical, X } from 'lucide-react'
import type { Translate } from '@/i18n'
import { IconButton, Provider } from '@/shared/components'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import type { GearItem, ProviderAssignment } from '@/types'
import { RequestButton } from '../providers/AssignedProviders'
import { ProviderQuantityStepper } from '../providers/ProviderDropdownPanels'
import { useProviderLook } from '../providers/providerLook'
import './EditItemProvidersList.css'

interface EditItemProvidersListProps {
  item: GearItem
  assignments: readonly ProviderAssignment[]
  onSetAssignmentQuantity: (assignmentId: string, quantity: number) => void
  onRemoveAssignment: (assignmentId: string) => void
  /** The last provider gets the remainder when the quantity changes, so the order matters. */
  onReorderProviders: (from: number, to: number) => void
  /**
   * May be left out or return undefined; the assignment's own name is shown then, or else an empty
   * text.
   */
  resolveProviderName?: (assignment: ProviderAssignment) => string
  /** Closes the dialog, as a request opens. */
  onLeave: () => void
  t: Translate
}

/** From where to where the one entry went that tells two orders of a list apart. */
function movedEntry<T>(before: readonly T[], after: readonly T[]): [from: number, to: number] {
  // Entries are compared by identity, so both lists must hold the same objects. Outside the first
  // and last difference nothing has moved.
  const start = before.findIndex((entry, index) => entry !== after[index])
  const end = before.findLastIndex((entry, index) => entry !== after[index])
  // If the first differing entry now stands last, it went down; otherwise the last one came up.
  // From a, b, c to b, c, a gives [0, 2], and to c, a, b gives [2, 0].
  return before[start] === after[end] ? [start, end] : [end, start]
}

/**
 * The rest parameter gathers the two change callbacks and the translate function, which go on to
 * each entry unchanged.
 */
export function EditItemProvidersList({
  item,
  assignments,
  onReorderProviders,
  resolveProviderName,
  onLeave,
  ...actions
}: EditItemProvidersListProps) {
  const { clashOf } = useProviderLook()
  return (
    <SortableList
      items={assignments}
      onReorder={(next) => {
        const [from, to] = movedEntry(assignments, next)
        // For an unchanged order both searches give -1, so the positions are equal and nothing is
        // reported.
        if (from !== to) onReorderProviders(from, to)
      }}
    >
      <ul className="edit-providers" data-testid="edit-item-providers-list">
        {assignments.map((assignment) => (
          <li key={assignment.id}>
            <ProviderEntry
              {...actions}
              assignment={assignment}
              item={item}
              canSort={assignments.length > 1}
              name={resolveProviderName?.(assignment) ?? (assignment.name as string | undefined) ?? ''}
            />
            {clashOf?.(assignment) && <small className="text-warning">{clashOf(assignment)}</small>}
            <RequestButton assignment={assignment} onOpen={onLeave} />
          </li>
        ))}
      </ul>
    </SortableList>
  )
}

interface ProviderEntryProps
  extends Pick<EditItemProvidersListProps, 'item' | 'onSetAssignmentQuantity' | 'onRemoveAssignment' | 't'> {
  assignment: ProviderAssignment
  canSort: boolean
  name: string
}

function ProviderEntry({
  assignment,
  item,
  canSort,
  name,
  onSetAssignmentQuantity,
  onRemoveAssignment,
  t,
}: ProviderEntryProps) {
  const { colorOf } = useProviderLook()
  // Used by both layouts below. An assignment without a quantity of its own shows that of the row,
  // so a row of 3 starts at 3.
  const content = (
    <>
      <Provider className="grow" name={name} color={colorOf(assignment)} />
      <ProviderQuantityStepper
        value={assignment.quantity ?? item.quantity}
        onChange={(quantity) => onSetAssignmentQuantity(assignment.id, quantity)}
        t={t}
      />
      <IconButton
        data-edits
        size="sm"
        icon={X}
        label={t('provider.remove', 'Remove {name}', { name })}
        onClick={() => onRemoveAssignment(assignment.id)}
      />
    </>
  )
  // A lone provider has no order to change, so it gets no grip.
  if (!canSort) return <div className="line">{content}</div>
  // The drag listeners go to the grip alone, which leaves the stepper and the remove button free
  // for ordinary presses.
  return (
    <SortableItem id={assignment.id} className="line">
      {({ listeners }) => (
        <>
          <button
            data-edits
            {...listeners}
            type="button"
            className="ui-button quiet icon sm grip"
            aria-label={t('provider.sort', 'Move {name}', { name })}
          >
            <GripVertical />
          </button>
          {content}
        </>
      )}
    </SortableItem>
  )
}
