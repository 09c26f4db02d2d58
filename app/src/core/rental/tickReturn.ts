import { returnListOf, setReturnCondition } from '@/data/checklists'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { gearIdOf, isBack, linesOf, summarizeAllReturnConditions } from '@/data/rental'
import type { Project } from '@/types'
import { updateProject } from '../projects'
import { getRecord, getRecords } from '../records'

/**
 * Own gear of a project is back with its sub-rental: the open return checklist of the project need not ask for it again.
 * Where the sub-rental opens again, so do its rows. What came back broken is left to whoever fills the list.
 */
export function tickReturn(rental: RentalTransaction): void {
  const project = getRecord(projects, rental.linked_project_id ?? '')
  const list = project && returnListOf(project, 'owned')
  if (!project || list?.isFinalized) return
  const condition = isBack(rental.status) ? 'ok' : undefined
  const broken = new Set(summarizeAllReturnConditions(rental).perItem.map(({ itemId }) => itemId))
  const stillOut = new Set(
    getRecords(rentalTransactions)
      .filter(
        ({ id, linked_project_id, status, deleted }) =>
          id !== rental.id &&
          linked_project_id === project.id &&
          !deleted &&
          status !== 'cancelled' &&
          !isBack(status),
      )
      .flatMap((other) => linesOf(other).map(gearIdOf)),
  )
  const known = new Map(list?.items.map((item) => [item.id, item.condition]))
  const ids = new Set(
    linesOf(rental)
      .filter(({ id }) => !broken.has(id))
      .map(gearIdOf)
      .filter((id) => id && !stillOut.has(id) && known.get(id) === (condition ? undefined : 'ok')),
  )
  if (!ids.size) return
  updateProject(
    project.id,
    (current): Project => ({
      ...current,
      returnLists: {
        ...current.returnLists,
        owned: [...ids].reduce(
          (owned, id) => setReturnCondition(owned, id, condition),
          returnListOf(current, 'owned') ?? { items: [] },
        ),
      },
    }),
    { skipHistory: true },
  )
}
