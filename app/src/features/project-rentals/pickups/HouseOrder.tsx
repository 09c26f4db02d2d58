import { Ellipsis } from 'lucide-react'
import { use } from 'react'
import { orderStatuses } from '@/data/records/project-sections/houseOrders'
import { isOrderDue, nextOrderStatus, type Pickup, statusOfOrder, stepsOf, toLocalTime } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Menu, Status } from '@/shared/components'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { formatDate } from '@/shared/utils/dates'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { orderLevels, orderStatusName, orderStepName } from './orderWords'
import { useHouseOrders } from './useHouseOrders'

interface HouseOrderProps {
  project: Project
  pickup: Pickup
}

const knownOf = ({ returnLists }: Project, { appointment }: Pickup) => ({
  appointment,
  isReturned: returnLists?.rental?.isFinalized === true,
})

/** How far the order at a house is, with everything that was noted of it. */
export function OrderState({ project, pickup }: HouseOrderProps) {
  const { t } = useTranslation()
  const order = project.houseOrders?.[pickup.id]
  const status = statusOfOrder(order)
  const steps = stepsOf(order)
  const last = steps.at(-1)
  const history = steps
    .map((step) => [orderStatusName(t, step.status), formatDate(step.at), step.by].filter(Boolean).join(', '))
    .join('\n')
  return (
    <span className="order" title={history || undefined}>
      <Status level={orderLevels[status]}>{orderStatusName(t, status)}</Status>
      {last && (
        <small className="muted">
          {last.by
            ? t('houseOrders.sinceBy', 'since {date}, {name}', { date: formatDate(last.at), name: last.by })
            : t('houseOrders.since', 'since {date}', { date: formatDate(last.at) })}
        </small>
      )}
    </span>
  )
}

/** One press takes the next step, the menu has all others. */
export function OrderActions({ project, pickup }: HouseOrderProps) {
  const { t } = useTranslation()
  const setStatus = useHouseOrders(project.id)
  const status = statusOfOrder(project.houseOrders?.[pickup.id])
  const known = knownOf(project, pickup)
  const next = nextOrderStatus(status, known)
  if (use(ReadOnly)) return null
  return (
    <>
      {next && (
        <Button
          size="sm"
          className="next-step"
          variant={isOrderDue(status, known, toLocalTime(nowIso())) ? 'primary' : undefined}
          onClick={() => setStatus(pickup.id, pickup.name, next)}
        >
          {orderStepName(t, next)}
        </Button>
      )}
      <Menu
        heading={t('houseOrders.title', 'Order')}
        trigger={
          <IconButton
            icon={Ellipsis}
            label={t('houseOrders.menu', 'Order at {name}', { name: pickup.name })}
          />
        }
        items={orderStatuses.map((value) => ({
          label: orderStatusName(t, value),
          checked: value === status,
          onSelect: () => value !== status && setStatus(pickup.id, pickup.name, value),
        }))}
      />
    </>
  )
}
