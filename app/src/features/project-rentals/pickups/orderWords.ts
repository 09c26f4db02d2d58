/*
 * Puts the status of a rental order into a mark and into words. One table gives the mark and one
 * function the name of the state; a second function names the step that leads there and borrows
 * the state's name where no wording of its own exists. Nothing is stored here: texts come from the
 * `t` that is passed in.
 */
import type { OrderStatus } from '@/data/records/project-sections/houseOrders'
import type { Translate } from '@/i18n'
import type { StatusLevel } from '@/shared/components'

/**
 * The Record type asks for an entry per status, so a status added to the type fails to compile
 * until it has a mark.
 */
export const orderLevels: Readonly<Record<OrderStatus, StatusLevel>> = {
  not_sent: 'ring',
  waiting_for_quote: 'half',
  quoted: 'half',
  request_submitted: 'half',
  approved: 'half',
  reserved: 'half',
  picked_up: 'half',
  active: 'half',
  returned: 'full',
  completed: 'full',
  cancelled: 'struck',
}

export const orderStatusName = (t: Translate, status: OrderStatus): string =>
  ({
    not_sent: t('houseOrders.status.notSent', 'Not sent'),
    waiting_for_quote: t('houseOrders.status.waiting', 'Waiting for quote'),
    quoted: t('houseOrders.status.quoted', 'Quoted'),
    request_submitted: t('houseOrders.status.requested', 'Requested'),
    approved: t('houseOrders.status.approved', 'Approved'),
    reserved: t('houseOrders.status.reserved', 'Reserved'),
    picked_up: t('houseOrders.status.pickedUp', 'Picked up'),
    active: t('houseOrders.status.out', 'Out'),
    returned: t('houseOrders.status.returned', 'Returned'),
    completed: t('houseOrders.status.completed', 'Completed'),
    cancelled: t('houseOrders.status.canceled', 'Canceled'),
  })[status]

/** The button that leads to a status, named after what somebody has just done. */
export const orderStepName = (t: Translate, status: OrderStatus): string => {
  switch (status) {
    case 'waiting_for_quote':
      return t('houseOrders.step.ask', 'Quote requested')
    case 'quoted':
      return t('houseOrders.step.quoted', 'Quote received')
    case 'approved':
      return t('houseOrders.step.approve', 'Approve quote')
    case 'reserved':
      return t('houseOrders.step.reserve', 'Set to reserved')
    case 'completed':
      return t('houseOrders.step.complete', 'Complete order')
    // The other statuses, such as `picked_up` or `returned`, read the same as step and as state. A
    // new status lands here too, without a compile error.
    default:
      return orderStatusName(t, status)
  }
}
