/*
 * Keeps the gear of special setups on the project's gear lists, one category for each camera and
 * setup. Mirroring writes the entries as rows, and linking then replaces the entries of the
 * setup's items with references to those rows. Later calls find the gear again by the category
 * name, built from camera letter and setup name, or by the linked row id. Projects are not changed
 * in place: each step returns a new one, and several return the same object when there is nothing
 * to do.
 */
import { generateId } from '@/shared/utils/generateId'
import type { CameraPackage, Category, GearItem, Project, SpecialSetup } from '@/types'
import { categoryIdFor } from '../gear-list/categoryIdFor'
import { findOrCreateCategory } from '../gear-list/findOrCreateCategory'
import { withNeededQuantity } from '../gear-list/gearItemOps'
import { allCameraPackages, cameraLabelOf, listCameraPackageLetters } from './cameraLetters'
import { packageListKey } from './cameraPackages'

/**
 * The mark on every mirrored row. Resizing and removing check it, so a row that a person typed
 * into a setup's category is left alone by both.
 */
const source = 'special-setup'

interface SetupInput {
  project: Project
  setup: SpecialSetup
  cameraLetter: string
  isTemporary?: boolean
}

/** "A Cam - Car Rig" */
export const setupCategoryName = (cameraLetter: string, setupName: string): string =>
  `${cameraLabelOf(cameraLetter)} - ${setupName}`

/** The category of a setup as people read it, with its camera's own name: "Crash cam - Car Rig". */
export function setupDisplayName(project: Project, { name, items }: Category): string | undefined {
  if (!items.some((item) => item.source === source)) return undefined
  // The separator is part of the test, so a label that merely begins another one does not match.
  // Without a matching camera the result is undefined.
  const camera = listCameraPackageLetters(project).find(({ label }) => name.startsWith(`${label} - `))
  return camera && camera.name + name.slice(camera.label.length)
}

/** Writes the entries of a setup into its own category; `linkMapOut` takes entry id to row id. */
export function mirrorSpecialSetupGear({
  project,
  setup,
  cameraLetter,
  isTemporary = false,
  linkMapOut,
}: SetupInput & { linkMapOut?: Map<string, string> }): Project {
  const field = isTemporary ? 'temporaryGear' : 'categories'
  const name = setupCategoryName(cameraLetter, setup.name)
  const id = isTemporary ? generateId() : categoryIdFor(project, { name })
  const { categories, index } = findOrCreateCategory(project[field], name, id, isTemporary)
  const category = categories[index] as Category
  const items = [...category.items]
  for (const entry of [...(setup.items ?? []), ...(setup.gearItems ?? []), ...(setup.cables ?? [])]) {
    // A linked entry has its row already and no longer carries a name of its own, so mirroring
    // again must pass it over.
    if (!entry || entry.linkedItemId || !entry.name?.trim()) continue
    // A missing quantity and 0 both count as one.
    const quantity = entry.quantity || 1
    // Rows are found by name, which lets a second mirroring update them instead of adding more.
    // Two entries of the same name therefore share one row, and the later entry sets its quantity.
    const place = items.findIndex((item) => item.source === source && item.name === entry.name)
    let row = items[place]
    if (!row) {
      row = {
        id: generateId(),
        name: entry.name,
        quantity,
        details: '',
        status: 'needed',
        providerAssignments: [],
        source,
        cameraAssignment: cameraLabelOf(cameraLetter),
        deviceLibraryItemId: entry.deviceLibraryItemId ?? '',
      }
      items.push(row)
    } else if (row.quantity !== quantity) {
      row = withNeededQuantity(row, quantity)
      items[place] = row
    }
    // Also done for a row that was there before, so a repeated call still yields the complete map.
    if (entry.id) linkMapOut?.set(entry.id, row.id)
  }
  return { ...project, [field]: categories.with(index, { ...category, items }) }
}

/** Mirrors a setup and links the entries of its items with the rows that carry them from now on. */
export function linkSpecialSetupGear({
  project,
  setup,
  cameraLetter,
  isTemporary = false,
}: SetupInput): Project {
  const links = new Map<string, string>()
  // Mirroring has to come first, because it fills the map with the ids of the rows, new ones
  // included.
  const mirrored = mirrorSpecialSetupGear({ project, setup, cameraLetter, isTemporary, linkMapOut: links })
  const key = packageListKey(isTemporary)
  const packages = mirrored.settings?.[key] ?? []
  const owner = packages.findIndex((entry) => entry?.specialSetups?.some(({ id }) => id === setup.id))
  const cameraPackage = packages[owner]
  // The setup must already be stored in a package of the matching list. If it is not, the rows are
  // still written, but no entry is linked to them.
  if (!links.size || !cameraPackage) return mirrored
  // The map also holds gear items and cables, but only the entries under items are rewritten. The
  // others keep their names and are matched by name next time.
  const specialSetups = cameraPackage.specialSetups?.map((other) =>
    other.id === setup.id
      ? {
          ...other,
          items: other.items.map((entry) => {
            const linkedItemId = links.get(entry.id)
            return linkedItemId
              ? { id: entry.id, linkedItemId, quantityOverride: null, notes: entry.notes ?? '' }
              : entry
          }),
        }
      : other,
  )
  return {
    ...mirrored,
    settings: { ...mirrored.settings, [key]: packages.with(owner, { ...cameraPackage, specialSetups }) },
  }
}

/** How many entries of all setups each row carries. */
function countSetupLinks(project: Pick<Project, 'settings'>): Map<string, number> {
  const links = new Map<string, number>()
  for (const { specialSetups = [] } of allCameraPackages(project)) {
    for (const { items = [] } of specialSetups) {
      for (const entry of items) {
        if (entry?.linkedItemId) links.set(entry.linkedItemId, (links.get(entry.linkedItemId) ?? 0) + 1)
      }
    }
  }
  return links
}

const gearFields = ['categories', 'temporaryGear'] as const

type Period = Pick<CameraPackage, 'startDate' | 'endDate'>

/**
 * Builds a test for the categories of this camera's setups. The name alone is not enough: at least
 * one mirrored row must be inside, so a category that a person happened to name alike is not
 * taken.
 */
const isSetupCategoryOf = (
  { specialSetups = [] }: CameraPackage,
  cameraLetter: string,
): ((category: Category) => boolean) => {
  const names = new Set(specialSetups.map(({ name }) => setupCategoryName(cameraLetter, name)))
  return ({ name, items }) => names.has(name) && items.some((item) => item.source === source)
}

/** The setups of a temporary camera are booked for its days, unless somebody gave them others. */
export function dateSetupGear(
  project: Project,
  cameraPackage: CameraPackage,
  cameraLetter: string,
  before: Period = {},
): Project {
  const { startDate = '', endDate = '' } = cameraPackage
  const isOfSetup = isSetupCategoryOf(cameraPackage, cameraLetter)
  // A category follows the camera while it has no dates or still has the camera's former ones. If
  // the camera moves from days 1 to 3 to days 2 to 4, a category on 1 to 3 moves along and one on
  // 5 to 6 stays. Specific dates always win.
  const follows = ({ startDate: start = '', endDate: end = '', specificDates }: Category) =>
    !specificDates?.length &&
    (start !== startDate || end !== endDate) &&
    ((!start && !end) || (start === (before.startDate ?? '') && end === (before.endDate ?? '')))
  const isMeant = (category: Category) => isOfSetup(category) && follows(category)
  return project.temporaryGear.some(isMeant)
    ? {
        ...project,
        temporaryGear: project.temporaryGear.map((category) =>
          isMeant(category) ? { ...category, startDate, endDate } : category,
        ),
      }
    : project
}

/** Brings the setups of a camera to the list on which the camera is now. */
export function moveSetupGear(
  project: Project,
  cameraPackage: CameraPackage,
  cameraLetter: string,
  toTemporary: boolean,
): Project {
  const isOfSetup = isSetupCategoryOf(cameraPackage, cameraLetter)
  const [from, to] = toTemporary
    ? (['categories', 'temporaryGear'] as const)
    : (['temporaryGear', 'categories'] as const)
  // Whole categories move, including rows that people typed into them.
  const moving = project[from].filter(isOfSetup)
  if (!moving.length) return project
  // Each step works on the list that the previous one returned. Where the target list already has
  // the category, its own notes win and the moved rows are added behind its own. Dates are not
  // taken along.
  const target = moving.reduce((list, { id, name, notes, items }) => {
    const { categories, index } = findOrCreateCategory(list, name, id, toTemporary)
    const category = categories[index] as Category
    return categories.with(index, {
      ...category,
      notes: category.notes || notes,
      items: [...category.items, ...items],
    })
  }, project[to])
  const moved = {
    ...project,
    [from]: project[from].filter((category) => !moving.includes(category)),
    [to]: target,
  }
  // No former period is passed, so only categories without dates take the camera's days.
  return toTemporary ? dateSetupGear(moved, cameraPackage, cameraLetter) : moved
}

/** Sets the quantity of a row that a setup carries; `applied` is false for any other row. */
export function setLinkedRowQuantity({
  project,
  linkedItemId,
  quantity,
}: {
  project: Project
  linkedItemId: string
  quantity: unknown
}): { project: Project; applied: boolean } {
  // Text such as "8" is accepted. Zero, negative numbers, infinity and anything that is no number
  // become 1, so a row never drops to nothing here.
  const wanted = Number(quantity) > 0 && Number.isFinite(Number(quantity)) ? Number(quantity) : 1
  for (const field of gearFields) {
    const index = project[field].findIndex(({ items }) => items.some(({ id }) => id === linkedItemId))
    const category = project[field][index]
    const row = category?.items.find(({ id }) => id === linkedItemId)
    if (!category || !row) continue
    if (row.source !== source) return { project, applied: false }
    // The row is the right one and already has this number, so the call counts as applied although
    // the project stays the same object.
    if (row.quantity === wanted) return { project, applied: true }
    const items = category.items.map((item) => (item === row ? withNeededQuantity(item, wanted) : item))
    return {
      project: { ...project, [field]: project[field].with(index, { ...category, items }) },
      applied: true,
    }
  }
  return { project, applied: false }
}

/** Removes rows, and the categories that this leaves empty. */
function removeRows(project: Project, isRemoved: (item: GearItem, category: Category) => boolean): Project {
  const clean = (categories: Category[]) => {
    let changed = false
    const next = categories.flatMap((category) => {
      const items = category.items.filter((item) => !isRemoved(item, category))
      // An equal count means that nothing was removed, so a category that was empty before stays.
      // Only one that loses its last row here disappears.
      if (items.length === category.items.length) return [category]
      changed = true
      return items.length ? [{ ...category, items }] : []
    })
    // The old array is handed back if nothing changed, because the comparison below goes by
    // identity.
    return changed ? next : categories
  }
  const categories = clean(project.categories)
  const temporaryGear = clean(project.temporaryGear)
  return categories === project.categories && temporaryGear === project.temporaryGear
    ? project
    : { ...project, categories, temporaryGear }
}

/** Removes those of the given rows that were mirrored from a setup and that no setup carries any more. */
export function removeOrphanSetupRows({
  project,
  linkedItemIds,
}: {
  project: Project
  linkedItemIds: readonly string[]
}): Project {
  // Links are counted in the project as given, so an entry or setup must be taken out of the
  // settings before this call. Otherwise its rows still count as carried.
  const links = countSetupLinks(project)
  const orphans = new Set(linkedItemIds.filter((id) => !links.has(id)))
  return removeRows(project, (item) => item.source === source && orphans.has(item.id))
}

/** Removes all mirrored rows of some setups, as when their camera goes. */
export function removeSetupGear(
  project: Project,
  setups: readonly SpecialSetup[],
  cameraLetter: string,
): Project {
  // The names are rebuilt from the letter, so it must be the one under which the rows were
  // mirrored.
  const names = new Set(setups.map(({ name }) => setupCategoryName(cameraLetter, name)))
  return removeRows(project, (item, category) => item.source === source && names.has(category.name))
}
