/*
 * Returns a function that appends a step to the order of one house and reports it in a toast. When
 * the step amounts to an approval and gear of that house is still open, the toast offers to
 * approve that gear, which is a second update of its own; otherwise it offers to undo.
 */
import { ownPerson } from '@/core/companies'
import { findProject, hasChanged, updateProject } from '@/core/projects'
import type { OrderStatus } from '@/data/records/project-sections/houseOrders'
import { isApprovedBy, statusOfOrder, stepsOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { Category, GearItem, Project } from '@/types'
import { orderStatusName } from './orderWords'

/**
 * Looks through temporary gear as well as the categories, the same two places that `approveRows`
 * writes to.
 */
const openRows = (project: Project, houseId: string) =>
  [...project.categories, ...project.temporaryGear].flatMap(({ items }) =>
    items.filter((item) => isApprovedBy(houseId, item, project)),
  )

/** Notes how far the order at a rental house is, and who said so. */
export function useHouseOrders(projectId: string) {
  const { t, tPlural } = useTranslation()
  const { user } = useAuthContext().auth
  const approveRows = (houseId: string, houseName: string, count: number) => {
    // A list without an open item is handed back as the same object; in the others just the open
    // items are copied with their new status.
    const approve = (project: Project) => (list: Category) => {
      const isOpen = (item: GearItem) => isApprovedBy(houseId, item, project)
      return list.items.some(isOpen)
        ? {
            ...list,
            items: list.items.map((item) => (isOpen(item) ? { ...item, status: 'approved' as const } : item)),
          }
        : list
    }
    const approveAll = () =>
      updateProject(
        projectId,
        (project) => ({
          ...project,
          categories: project.categories.map(approve(project)),
          temporaryGear: project.temporaryGear.map(approve(project)),
        }),
        { actionDescription: t('houseOrders.approveRows', 'Approve gear') },
      )
    if (!hasChanged(projectId, approveAll)) return
    const approved = tPlural('houseOrders.approvedItems', count, {
      one: '{count} item approved',
      other: '{count} items approved',
    })
    showToast({ type: 'success', message: `${houseName}: ${approved}`, action: undoLast(t) })
  }
  return (houseId: string, houseName: string, status: OrderStatus) => {
    const by = user && ownPerson().name
    const before = findProject(projectId)
    const after = updateProject(
      projectId,
      (project) => {
        const order = project.houseOrders?.[houseId]
        const { steps = [] } = order ?? {}
        // Sorted by time, since the last entry of the array need not be the latest. `toSorted`
        // leaves the stored steps untouched.
        const last =
          steps
            .map((step) => step.at)
            .toSorted()
            .at(-1) ?? ''
        // The clock of a colleague may be ahead: what is noted now comes after what stands there.
        const now = nowIso()
        // ISO times compare as text. If the latest step says 08:30:00 and this clock 08:29:10, the
        // new one gets 08:30:01. Without steps `last` is empty and `now` wins, so no empty text is
        // parsed as a date.
        const at = now > last ? now : new Date(Date.parse(last) + 1000).toISOString()
        const step = { id: generateId(), status, at, place: stepsOf(order).length, ...(by && { by }) }
        return { ...project, houseOrders: { ...project.houseOrders, [houseId]: { steps: [...steps, step] } } }
      },
      { actionDescription: t('houseOrders.undo', 'Order at a rental house') },
    )
    // Nothing was written, so there is nothing to announce or undo.
    if (!after || after === before) return
    // Has to come from `before`, as `after` already holds the new step.
    const wasApproved = statusOfOrder(before?.houseOrders?.[houseId]) === 'approved'
    // An agreed pickup leads straight to "Reserved": then nobody was asked yet.
    const isApproval = status === 'approved' || (status === 'reserved' && !wasApproved)
    // Going from quoted to reserved asks about the gear, going from approved to reserved doesn't
    // ask again.
    const open = isApproval ? openRows(after, houseId).length : 0
    showToast({
      type: 'success',
      message: `${houseName}: ${orderStatusName(t, status)}`,
      action: open
        ? {
            label: tPlural('houseOrders.approveItems', open, {
              one: 'Approve {count} item',
              other: 'Approve {count} items',
            }),
            onClick: () => approveRows(houseId, houseName, open),
          }
        : undoLast(t),
    })
  }
}
