import { returnListOf, setReturnCondition } from '@/data/checklists'
import type { ReturnItem, ReturnList } from '@/data/records/project-sections/returnLists'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { gearIdOf, isBack, isBooked, isReturned, linesOf, summarizeAllReturnConditions } from '@/data/rental'
import type { Project } from '@/types'
import { updateProject } from '../projects'
import { getRecord, getRecords } from '../records'

const isTickedByRental = ({ condition, notedAt, notedByRentalAt }: ReturnItem) =>
  condition === 'ok' && !!notedByRentalAt && notedByRentalAt === notedAt

/** Own gear of the project's other sub-rentals that stand so. */
const gearOfOthers = (rental: RentalTransaction, standsSo: typeof isBooked) =>
  getRecords(rentalTransactions)
    .filter(
      ({ id, linked_project_id, status, deleted }) =>
        id !== rental.id && linked_project_id === rental.linked_project_id && !deleted && standsSo(status),
    )
    .flatMap((other) => linesOf(other).map(gearIdOf))

/** Broken or missing gear is left to whoever fills the list. */
function gearWithIssues(rental: RentalTransaction): string[] {
  const lines = new Set(summarizeAllReturnConditions(rental).perItem.map(({ itemId }) => itemId))
  return linesOf(rental)
    .filter(({ id }) => lines.has(id))
    .map(gearIdOf)
}

function withTicks(list: ReturnList, ids: ReadonlySet<string>, condition: 'ok' | undefined): ReturnList {
  const ticked = [...ids].reduce((current, id) => setReturnCondition(current, id, condition), list)
  return {
    ...ticked,
    items: ticked.items.map((item) =>
      ids.has(item.id) ? { ...item, notedByRentalAt: condition && item.notedAt } : item,
    ),
  }
}

/** Rows that a change of the sub-rental leaves as they are. */
function gearToLeave(rental: RentalTransaction): string[] {
  if (isBack(rental.status)) return [...gearOfOthers(rental, isBooked), ...gearWithIssues(rental)]
  // One that isn't going out takes nothing along that has come back with another one.
  return isBooked(rental.status) ? [] : gearOfOthers(rental, isBack)
}

/**
 * Own gear of a project is back with its sub-rental: the open return checklist of the project need not ask for it again.
 * Where the sub-rental opens again, so do the rows that it has ticked.
 */
export function tickReturn(before: RentalTransaction | undefined, rental: RentalTransaction): void {
  const cameBack = !isBack(before?.status) && isReturned(rental.status)
  const isOpenAgain = isBack(before?.status) && !isBack(rental.status)
  if (!cameBack && !isOpenAgain) return
  const project = getRecord(projects, rental.linked_project_id ?? '')
  const list = project && returnListOf(project, 'owned')
  if (!project || list?.isFinalized) return
  const known = new Map(list?.items.map((item) => [item.id, item]))
  const left = new Set(gearToLeave(rental))
  const isToChange = (id: string) => {
    const item = known.get(id)
    return !left.has(id) && (cameBack ? !item?.condition : !!item && isTickedByRental(item))
  }
  const ids = new Set(
    linesOf(rental)
      .map(gearIdOf)
      .filter((id) => id && isToChange(id)),
  )
  if (!ids.size) return
  updateProject(
    project.id,
    (current): Project => ({
      ...current,
      returnLists: {
        ...current.returnLists,
        owned: withTicks(returnListOf(current, 'owned') ?? { items: [] }, ids, cameBack ? 'ok' : undefined),
      },
    }),
    { skipHistory: true },
  )
}
