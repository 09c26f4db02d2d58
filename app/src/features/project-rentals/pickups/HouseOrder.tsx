import { Ellipsis, ListChecks } from 'lucide-react'
import { use, useState } from 'react'
import { pickupGroupsOf } from '@/data/checklists'
import { orderStatuses } from '@/data/records/project-sections/houseOrders'
import {
  isOrderDue,
  isReturnedTo,
  nextOrderStatus,
  type Pickup,
  statusOfOrder,
  stepsOf,
  toLocalTime,
} from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Menu, Status } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { formatDate } from '@/shared/utils/dates'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { orderLevels, orderStatusName, orderStepName } from './orderWords'
import { useHouseOrders } from './useHouseOrders'

const PickupChecklist = lazyWithRetry(() => import('./PickupChecklist'), {
  componentName: 'PickupChecklist',
})

interface HouseOrderProps {
  project: Project
  pickup: Pickup
}

const knownOf = (project: Project, { id, appointment }: Pickup) => ({
  appointment,
  isReturned: isReturnedTo(id, project),
})

/** How far the order at a house is, and since when. */
export function OrderState({ project, pickup }: HouseOrderProps) {
  const { t, tPlural } = useTranslation()
  const order = project.houseOrders?.[pickup.id]
  const status = statusOfOrder(order)
  const last = stepsOf(order).at(-1)
  const rows = pickupGroupsOf(project, pickup.id).flatMap((group) => group.rows)
  // What joins the list after the pickup still has to come. Where nobody has ticked anything off, nobody knows.
  const isTicked = (status === 'picked_up' || status === 'active') && rows.some(({ here }) => here > 0)
  const missing = isTicked ? rows.filter(({ here, quantity }) => here < quantity).length : 0
  return (
    <span className="order">
      <Status level={orderLevels[status]} compact={false}>
        {orderStatusName(t, status)}
      </Status>
      {last && (
        <small className="muted">
          {last.by
            ? t('houseOrders.sinceBy', 'since {date}, {name}', { date: formatDate(last.at), name: last.by })
            : t('houseOrders.since', 'since {date}', { date: formatDate(last.at) })}
        </small>
      )}
      {missing > 0 && (
        <small className="text-warning">
          {tPlural('pickupList.notThere', missing, {
            one: '{count} item not picked up',
            other: '{count} items not picked up',
          })}
        </small>
      )}
    </span>
  )
}

/** On which day an order changed, and who noted it. */
export function OrderHistory({ project, pickup }: HouseOrderProps) {
  const { t } = useTranslation()
  const steps = stepsOf(project.houseOrders?.[pickup.id])
  if (!steps.length) return null
  return (
    <ol className="order-history whole" aria-label={t('houseOrders.title', 'Order')}>
      {steps.map(({ id, status, at, by }) => (
        <li key={id}>
          <span>{orderStatusName(t, status)}</span>
          <small className="muted">{[formatDate(at), by].filter(Boolean).join(', ')}</small>
        </li>
      ))}
    </ol>
  )
}

/** One press takes the next step, the menu has all others. */
export function OrderActions({ project, pickup, email }: HouseOrderProps & { email: string }) {
  const { t, tPlural } = useTranslation()
  const setStatus = useHouseOrders(project.id)
  const status = statusOfOrder(project.houseOrders?.[pickup.id])
  const known = knownOf(project, pickup)
  const next = nextOrderStatus(status, known)
  const [isTicking, setIsTicking] = useState(false)
  const isPickup = next === 'picked_up'
  if (use(ReadOnly)) return null
  return (
    <>
      {next && (
        <Button
          size="sm"
          className="next-step"
          variant={isOrderDue(status, known, toLocalTime(nowIso())) ? 'primary' : undefined}
          icon={isPickup ? ListChecks : undefined}
          onClick={() => (isPickup ? setIsTicking(true) : setStatus(pickup.id, pickup.name, next))}
        >
          {isPickup
            ? tPlural('pickupList.tick', pickup.items.length, {
                one: 'Tick {count} item',
                other: 'Tick {count} items',
              })
            : orderStepName(t, next)}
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
        items={[
          {
            label: t('pickupList.open', 'Tick off at the pickup'),
            icon: ListChecks,
            onSelect: () => setIsTicking(true),
          },
          'line',
          ...orderStatuses.map((value) => ({
            label: orderStatusName(t, value),
            checked: value === status,
            closes: true,
            onSelect: () => value !== status && setStatus(pickup.id, pickup.name, value),
          })),
        ]}
      />
      {isTicking && (
        <DialogOnDemand onClose={() => setIsTicking(false)}>
          <PickupChecklist
            projectId={project.id}
            houseId={pickup.id}
            houseName={pickup.name}
            email={email}
            onFinish={() => setStatus(pickup.id, pickup.name, 'picked_up')}
            onClose={() => setIsTicking(false)}
          />
        </DialogOnDemand>
      )}
    </>
  )
}
