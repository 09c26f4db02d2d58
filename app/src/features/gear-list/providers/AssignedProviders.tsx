import { X } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Provider } from '@/shared/components'
import type { GearItem } from '@/types'
import { withoutProvider, withProviderQuantity } from './chooseProvider'
import { ProviderQuantityStepper } from './ProviderDropdownPanels'
import { useProviderLook } from './providerLook'

/** The providers that the row has, with their share of its units. */
export function AssignedProviders({
  item,
  onChange,
}: {
  item: GearItem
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
