import type { ProviderNameContext } from '@/data/projects'
import type { Project } from '@/types'
import { isOrderDue, isOrderOut, isReturnedTo, statusOfOrder } from './houseOrders'
import { listPickups, type Pickup } from './listPickups'

/**
 * What a project has picked up and should have brought back, going by its orders. Once its return is finalized, that list
 * says what is missing.
 */
export function listLateOrders(
  project: Project,
  names: Omit<ProviderNameContext, 'project'>,
  now: string,
): Pickup[] {
  const { houseOrders = {} } = project
  const statusOf = (id: string) => statusOfOrder(houseOrders[id])
  const isOut = (id: string) => isOrderOut(houseOrders[id]) && !isReturnedTo(id, project)
  if (!Object.keys(houseOrders).some(isOut)) return []
  return listPickups(project, names).filter(
    ({ id, appointment }) => isOut(id) && isOrderDue(statusOf(id), { appointment, isReturned: false }, now),
  )
}
