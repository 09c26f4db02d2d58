import { findAccessory } from '@common/accessories/products'
import type { AccessoriesOrder } from '@/data/accessories/services/accessoriesOrders'
import { gearListPlaceOf } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { AddToProjectsDialog } from '@/shared/components/projects/AddToProjectsDialog'
import { useAddRows } from '@/shared/hooks/projects/useAddRows'
import { useNewRows, useRowOwner } from '@/shared/hooks/projects/useNewRows'
import { generateId } from '@/shared/utils/generateId'
import { describeLine } from '../cart/formatCartLineOptions'

/** Puts what was bought onto gear lists, as one's own gear that comes along. */
export function OrderToProject({ order, onClose }: { order: AccessoriesOrder; onClose: () => void }) {
  const { t, locale } = useTranslation()
  const addRows = useAddRows()
  const { fromText } = useNewRows()
  const { ownerStamp } = useRowOwner()
  const makeRows = () =>
    order.items.map((line) => {
      const name = findAccessory(line.productId)?.name[locale] ?? line.productId
      const row = fromText(name, { quantity: line.quantity })
      const providerAssignments = row.providerAssignments?.length
        ? row.providerAssignments
        : [{ id: generateId(), type: 'owned_user', quantity: line.quantity, ...ownerStamp }]
      return {
        place: gearListPlaceOf({ name }),
        row: { ...row, details: describeLine(line) || row.details, providerAssignments },
      }
    })
  return (
    <AddToProjectsDialog
      description={t('store.orderNumber', 'Order {number}', { number: order.number })}
      onAdd={(projects) => addRows(projects, makeRows)}
      onClose={onClose}
    />
  )
}
