import { getAuthState } from '@/data/auth'
import {
  addProviderAssignment,
  findOrCreateCategory,
  isCanceled,
  makeOwnerStamp,
  makeRow,
  matchOwnedGear,
} from '@/data/projects'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { unitsInSums } from '@/data/rental'
import { translate } from '@/i18n'
import { stableId } from '@/shared/utils/stableId'
import type { GearItem, Project } from '@/types'
import { ownPerson } from '../companies'
import { readGearTitle } from '../devices/gearTitle'
import { updateProject } from '../projects'
import { getRecord } from '../records'

type Placed = { line: RentalTransactionItem; item: OwnedGearItem; name: string }

const hasItem = ({ providerAssignments = [] }: GearItem, id: string) =>
  providerAssignments.some(({ ownedGearItemId }) => ownedGearItemId === id)

/** The gear list with this item on it: in the row that asks for such a thing, else in one of its own. */
function withItem(project: Project, { line, item, name }: Placed, categoryName: string): Project {
  const rows = project.categories.flatMap(({ items }) => items)
  if (rows.some((row) => hasItem(row, item.id))) return project
  const sourceLabel = translate('provider.owned', 'Owned')
  const { user } = getAuthState()
  const stamp = makeOwnerStamp(user?.uid, ownPerson().name)
  const ownerStamp = stamp && { ownerStamp: stamp }
  // The id is the same on each device that saves the sub-rental.
  const makeId = () => stableId(`subrental ${project.id} ${item.id}`)
  const match = rows.find((row) => !isCanceled(row) && matchOwnedGear(row, [item]).length > 0)
  if (match) {
    const options = { ownedGear: [item], ownedSourceLabel: sourceLabel, ...ownerStamp }
    const providerAssignments = addProviderAssignment(
      match,
      { type: 'owned_user' },
      makeId,
      () => '',
      options,
    )
    const categories = project.categories.map((category) =>
      category.items.includes(match)
        ? {
            ...category,
            items: category.items.map((row) => (row === match ? { ...row, providerAssignments } : row)),
          }
        : category,
    )
    return { ...project, categories }
  }
  const source = { ...item, _source: 'owned_user', _sourceLabel: sourceLabel }
  const wanted = {
    name,
    quantity: unitsInSums(line),
    ownedGear: source,
    isChosen: true,
  }
  const row = { ...makeRow(wanted, { sourceLabel, ...ownerStamp }, []), id: makeId() }
  const id = stableId(`subrental ${project.id}`)
  const { categories, index } = findOrCreateCategory(project.categories, categoryName, id)
  return {
    ...project,
    categories: categories.map((category, place) =>
      place === index ? { ...category, items: [...category.items, row] } : category,
    ),
  }
}

/** Puts own gear of a linked sub-rental on its project's gear list. Answers the ids of lines that follow it from now on. */
export function syncSubrentalGearToProject({
  linked_project_id,
  items = [],
}: RentalTransaction): ReadonlySet<string> {
  const titleOf = readGearTitle()
  const placed = items.flatMap((line): Placed[] => {
    const item = line.gear_id && !line.linked_from_project ? getRecord(ownedGear, line.gear_id) : undefined
    return item ? [{ line, item, name: line.name || titleOf(item) }] : []
  })
  if (!linked_project_id || !placed.length) return new Set()
  const name = translate('subrentals.fromSubrental', 'From sub-rental')
  const project = updateProject(
    linked_project_id,
    (current): Project => placed.reduce((next, entry) => withItem(next, entry, name), current),
    { skipHistory: true },
  )
  // Whoever may only read the project puts nothing there: a line that followed its list would vanish with its next edit.
  const rows = project?.categories.flatMap(({ items: own }) => own) ?? []
  const stored = placed.filter(({ item }) => rows.some((row) => hasItem(row, item.id)))
  return new Set(stored.map(({ line }) => line.id))
}
