/*
 * Evens out the package rows that two copies of a project both changed: where packages rewrote a
 * row on both sides, the first copy takes over what the second has from them, and a number typed
 * on one side alone can be carried to the other. Rows are paired by id, and each pair is settled
 * against its common ancestor before both projects are rebuilt with the results.
 */
import { isEqual } from '@/shared/utils/difference'
import { mapRecords, withFields } from '@/shared/utils/shape'
import type { Category, GearItem, Project } from '@/types'
import { withQuantity } from '../gear-list/gearItemOps'
import { ownQuantityOf, packageSource } from './packageRow'

type Rows = ReadonlyMap<string, GearItem>

const generatedRows = (project: Project | undefined): Rows =>
  new Map(
    [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])].flatMap(({ items }) =>
      (items ?? []).filter(({ source }) => source === packageSource).map((row) => [row.id, row]),
    ),
  )

const withNumber = (row: GearItem, quantity: number): GearItem => ({
  ...withQuantity(row, quantity),
  generatedAs: { name: row.name, ...row.generatedAs, ownQuantity: quantity },
})

/** Both versions of a row, without two values where nobody typed any. */
function align(mine: GearItem, theirs: GearItem, was: GearItem | undefined): [GearItem, GearItem] {
  // Without an ancestor `was` is undefined, so two rows that both carry `generatedAs` count as
  // rewritten too.
  const isAnew = [mine, theirs].every(({ generatedAs }) => !isEqual(generatedAs, was?.generatedAs))
  // Both typed numbers are read before `own` takes over the `generatedAs` of theirs, since they
  // are judged against what each side's own packages asked for.
  const typed = ownQuantityOf(mine)
  const other = ownQuantityOf(theirs)
  const { cameraAssignment, cameraAssignments, generatedAs } = theirs
  const own = isAnew ? { ...mine, cameraAssignment, cameraAssignments, generatedAs } : mine
  const isOneSided = !isAnew && [mine, theirs].some(({ quantity }) => quantity === was?.quantity)
  if (isOneSided || (typed !== undefined && other !== undefined)) return [own, theirs]
  // If mine needs 5 but says 7, and theirs needs and says 6, both rows end at 7 with `ownQuantity`
  // 7.
  if (typed !== undefined) return [withNumber(own, typed), withNumber(theirs, typed)]
  return [other === undefined ? withQuantity(own, theirs.quantity) : withNumber(own, other), theirs]
}

/**
 * Two versions of a project in which the rows of packages differ by what people did alone. What the packages wrote on
 * both sides is right for neither, and is worked out anew afterwards.
 */
export function keepTypedGear(mine: Project, theirs: Project, common?: Project): [Project, Project] {
  const own = generatedRows(mine)
  const others = generatedRows(theirs)
  const old = generatedRows(common)
  // Keyed by the row object, not its id, so one map can serve both projects without mixing up
  // their versions.
  const aligned = new Map<GearItem, GearItem>()
  for (const [id, row] of own) {
    const other = others.get(id)
    const was = old.get(id)
    // Only a row that both sides changed, and changed differently, needs aligning.
    if (!other || [was, other].some((one) => isEqual(row, one)) || isEqual(other, was)) continue
    const [here, there] = align(row, other, was)
    aligned.set(row, here).set(other, there)
  }
  if (!aligned.size) return [mine, theirs]
  const change = (categories: Category[]) =>
    mapRecords<Category>(categories, (category) =>
      withFields(category, { items: mapRecords<GearItem>(category.items, (row) => aligned.get(row) ?? row) }),
    )
  const changed = ({ categories, temporaryGear }: Project) => ({
    ...(categories && { categories: change(categories) }),
    ...(temporaryGear && { temporaryGear: change(temporaryGear) }),
  })
  return [withFields(mine, changed(mine)), withFields(theirs, changed(theirs))]
}
