import { X } from 'lucide-react'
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
  onChange: (change: (item: GearItem) => GearItem) => void
}) {
  const { t } = useTranslation()
  const { nameOf, colorOf } = useProviderLook()
  const assignments = item.providerAssignments ?? []
  if (!assignments.length) return null
  return (
    <>
      <ul>
        {assignments.map((assignment) => (
          <li key={assignment.id}>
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
        ))}
      </ul>
      <hr className="ui-menu-line" />
    </>
  )
}

/** Asks a connection for what they lend, or shows what has become of that. */
function RequestButton({ assignment, onOpen }: { assignment: ProviderAssignment; onOpen: () => void }) {
  const { t } = useTranslation()
  const { view } = useGearList()
  const { nameOf, requestOf } = useProviderLook()
  const request = requestOf?.(assignment)
  if (!request) return null
  const { requestId, text } = request
  return (
    <button
      type="button"
      className="ui-button sm"
      onClick={() => {
        const ownerId = assignment._sharedFromUserId ?? ''
        view.setState({ request: requestId ? { requestId } : { ownerId, ownerName: nameOf(assignment) } })
        onOpen()
      }}
    >
      {requestId ? text : t('gearRequest.askShort', 'Request')}
    </button>
  )
}
