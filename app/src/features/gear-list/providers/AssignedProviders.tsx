/*
 * Shows the providers of a row inside a menu and lets somebody change their share, remove them or
 * ask a connection for gear. Changes to the row go out as functions through onChange. Requests
 * take another way: the buttons put what to open into the gear list's view state and then call
 * onOpen, which closes the menu. What has become of a request is looked up with requestOf on each
 * render.
 */
import { X } from 'lucide-react'
import { Fragment } from 'react'
import { useTranslation } from '@/i18n'
import { Provider } from '@/shared/components'
import type { GearItem, ProviderAssignment } from '@/types'
import { useGearList } from '../gearListView'
import { withoutProvider, withProviderQuantity } from './chooseProvider'
import { ProviderQuantityStepper } from './ProviderDropdownPanels'
import { useProviderLook } from './providerLook'

/** The providers that the row has, with their share of its units. */
export function AssignedProviders({
  item,
  onChange,
  onLeave,
}: {
  item: GearItem
  /** Closes the menu, as something else opens. */
  onLeave: () => void
  /**
   * Receives a function instead of a finished row, so the change works on the row the caller
   * passes in and not on the one drawn here.
   */
  onChange: (change: (item: GearItem) => GearItem) => void
}) {
  const { t } = useTranslation()
  const { nameOf, colorOf, clashOf } = useProviderLook()
  const assignments = item.providerAssignments ?? []
  if (!assignments.length) return null
  // The stepper below needs several providers or more than one unit. One provider on a row of one
  // has nothing to share out.
  return (
    <>
      <ul>
        {assignments.map((assignment) => (
          <Fragment key={assignment.id}>
            <li>
              <Provider className="grow" name={nameOf(assignment)} color={colorOf(assignment)} />
              {(assignments.length > 1 || item.quantity > 1) && (
                <ProviderQuantityStepper
                  value={assignment.quantity ?? item.quantity}
                  onChange={(quantity) =>
                    onChange((current) => withProviderQuantity(current, assignment.id, quantity))
                  }
                  t={t}
                />
              )}
              <RequestButton assignment={assignment} onOpen={onLeave} />
              <button
                type="button"
                className="ui-button quiet icon sm"
                aria-label={t('provider.remove', 'Remove {name}', { name: nameOf(assignment) })}
                onClick={() => onChange((current) => withoutProvider(current, assignment.id))}
              >
                <X />
              </button>
            </li>
            {clashOf?.(assignment) && <li className="text-warning clash">{clashOf(assignment)}</li>}
            <RestButton assignment={assignment} onOpen={onLeave} />
          </Fragment>
        ))}
      </ul>
      <hr className="ui-menu-line" />
    </>
  )
}

/**
 * Describes a new request for an assignment, whose own id serves as the share id.
 */
const askFor = ({ id, _sharedFromUserId = '' }: ProviderAssignment, ownerName: string) => ({
  ownerId: _sharedFromUserId,
  ownerName,
  shareId: id,
})

interface RequestButtonProps {
  assignment: ProviderAssignment
  onOpen: () => void
}

/** Asks once more where the row has grown since, or its days have moved. */
function RestButton({ assignment, onOpen }: RequestButtonProps) {
  const { t } = useTranslation()
  const { view } = useGearList()
  const { nameOf, requestOf } = useProviderLook()
  const request = requestOf?.(assignment)
  // Needs both an earlier request and something left over. With 2 left the button asks for the
  // other 2, or for the other days where the request covers only some of them.
  if (!request?.requestId || !request.left) return null
  return (
    <li>
      <button
        type="button"
        className="ui-button sm grow"
        onClick={() => {
          // Starts a new request although one exists already; the button of the earlier one opens
          // that by its id.
          view.setState({ request: askFor(assignment, nameOf(assignment)) })
          onOpen()
        }}
      >
        {request.isForSomeDays
          ? t('gearRequest.askOtherDays', 'Ask for the other days')
          : t('gearRequest.askRest', 'Ask for the other {count}', { count: request.left })}
      </button>
    </li>
  )
}

/** Asks a connection for what they lend, or shows what has become of that. */
export function RequestButton({ assignment, onOpen }: RequestButtonProps) {
  const { t } = useTranslation()
  const { view } = useGearList()
  const { nameOf, requestOf } = useProviderLook()
  const request = requestOf?.(assignment)
  // Nothing is drawn for an assignment that has no request entry, nor for one that is out of
  // reach.
  if (!request || request.isOutOfReach) return null
  const { requestId, text } = request
  return (
    <button
      type="button"
      className="ui-button sm"
      onClick={() => {
        // With an id the existing request is opened and the button shows its text; without one, a
        // new request is started.
        view.setState({ request: requestId ? { requestId } : askFor(assignment, nameOf(assignment)) })
        // Comes after the state is set, as it may take away the menu or dialog that holds this
        // button.
        onOpen()
      }}
    >
      {requestId ? text : t('gearRequest.askShort', 'Request')}
    </button>
  )
}
