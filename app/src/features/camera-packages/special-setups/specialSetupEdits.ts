import {
  allCameraPackages,
  dateSetupGear,
  linkSpecialSetupGear,
  removeOrphanSetupRows,
  removeSetupGear,
  setLinkedRowQuantity,
  setupCategoryName,
  updateCameraPackage,
} from '@/data/projects'
import { freeName } from '@/shared/utils/freeName'
import { generateId } from '@/shared/utils/generateId'
import type {
  CameraPackage,
  DeviceCatalog,
  Project,
  SetupTransition,
  SpecialSetup,
  SpecialSetupEntry,
} from '@/types'
import type { ProjectCamera } from '../projectCameras'

const lists = ['items', 'gearItems', 'cables'] as const

export interface SetupRow {
  id: string
  name: string
  quantity: number
}

const rowsOf = (project: Project) =>
  [...project.categories, ...project.temporaryGear].flatMap(({ items }) => items)

/** The gear of a setup as it stands on the list; what a person deleted there is gone here too. */
export function listSetupRows(setup: SpecialSetup, project: Project): SetupRow[] {
  const rows = new Map(rowsOf(project).map((row) => [row.id, row]))
  return lists
    .flatMap((list) => setup[list] ?? [])
    .flatMap((entry) => {
      const { name, quantity } = entry?.linkedItemId ? (rows.get(entry.linkedItemId) ?? {}) : (entry ?? {})
      return name ? [{ id: entry.id, name, quantity: quantity || 1 }] : []
    })
}

/** Two setups of one name would share their rows. */
const nameBeside = (name: string, others: readonly SpecialSetup[]) =>
  freeName(
    name,
    others.map((other) => other.name),
  )

/** Changes of a camera's special setups, each with the rows of the gear list that mirror them. */
export function specialSetupEdits(
  { id: packageId, letter: cameraLetter, isTemporary }: ProjectCamera,
  deviceCatalog: DeviceCatalog | null,
) {
  const changePackage = (project: Project, update: (before: CameraPackage) => CameraPackage) =>
    updateCameraPackage({ project, packageId, deviceCatalog, update })
  const changeSetups = (project: Project, update: (setups: SpecialSetup[]) => SpecialSetup[]) =>
    changePackage(project, (before) => ({ ...before, specialSetups: update(before.specialSetups ?? []) }))
  const changeSetup = (project: Project, id: string, update: (setup: SpecialSetup) => SpecialSetup) => {
    let changed: SpecialSetup | undefined
    const next = changeSetups(project, (setups) =>
      setups.map((setup) => {
        if (setup.id !== id) return setup
        changed = update(setup)
        return changed
      }),
    )
    return { project: next, setup: changed }
  }
  const changeAndMirror = (project: Project, id: string, update: (setup: SpecialSetup) => SpecialSetup) => {
    const { project: next, setup } = changeSetup(project, id, update)
    if (!setup) return next
    const mirrored = linkSpecialSetupGear({ project: next, setup, cameraLetter, isTemporary })
    const cameraPackage = allCameraPackages(mirrored).find(({ id: other }) => other === packageId)
    return isTemporary && cameraPackage ? dateSetupGear(mirrored, cameraPackage, cameraLetter) : mirrored
  }
  const inEachList = (
    setup: SpecialSetup,
    update: (entries: SpecialSetupEntry[]) => SpecialSetupEntry[],
  ) => ({
    ...setup,
    items: update(setup.items ?? []),
    gearItems: update(setup.gearItems ?? []),
    cables: update(setup.cables ?? []),
  })

  const setQuantity = (setup: SpecialSetup, entryId: string, quantity: number) => (project: Project) => {
    const linkedItemId = setup.items?.find(({ id }) => id === entryId)?.linkedItemId
    return linkedItemId
      ? setLinkedRowQuantity({ project, linkedItemId, quantity }).project
      : changeAndMirror(project, setup.id, (before) =>
          inEachList(before, (entries) =>
            entries.map((entry) => (entry.id === entryId ? { ...entry, quantity } : entry)),
          ),
        )
  }

  return {
    /** Adds, changes or removes what is to do between two setups. */
    changeTransitions:
      (update: (transitions: SetupTransition[]) => SetupTransition[]) =>
      (project: Project): Project =>
        changePackage(project, (before) => ({
          ...before,
          setupTransitions: update(before.setupTransitions ?? []),
        })),
    add: (name: string) => (project: Project) =>
      changeSetups(project, (setups) => [
        ...setups,
        { id: generateId(), name: nameBeside(name, setups), items: [], gearItems: [], cables: [] },
      ]),
    change: (id: string, fields: Partial<SpecialSetup>) => (project: Project) =>
      changeSetup(project, id, (setup) => ({ ...setup, ...fields })).project,
    rename: (setup: SpecialSetup, wanted: string) => (project: Project) => {
      let name = wanted
      const next = changeSetups(project, (setups) => {
        name = nameBeside(
          wanted,
          setups.filter((other) => other.id !== setup.id),
        )
        return setups.map((other) => (other.id === setup.id ? { ...other, name } : other))
      })
      const field = isTemporary ? 'temporaryGear' : 'categories'
      const before = setupCategoryName(cameraLetter, setup.name)
      return {
        ...next,
        [field]: next[field].map((category) =>
          category.name === before && category.items.some(({ source }) => source === 'special-setup')
            ? { ...category, name: setupCategoryName(cameraLetter, name) }
            : category,
        ),
      }
    },
    remove: (setup: SpecialSetup) => (project: Project) =>
      removeSetupGear(
        changePackage(project, (before) => ({
          ...before,
          specialSetups: before.specialSetups?.filter(({ id }) => id !== setup.id),
          // Nobody changes from or to a rig that isn't there.
          setupTransitions: before.setupTransitions?.filter(
            ({ fromSetupId, toSetupId }) => fromSetupId !== setup.id && toSetupId !== setup.id,
          ),
        })),
        [setup],
        cameraLetter,
      ),
    /** Gear that the setup has already becomes more. */
    addEntry: (setup: SpecialSetup, entry: Omit<SpecialSetupEntry, 'id'>) => (project: Project) => {
      const present = listSetupRows(setup, project).find(({ name }) => name === entry.name)
      return present
        ? setQuantity(setup, present.id, present.quantity + (Number(entry.quantity) || 1))(project)
        : changeAndMirror(project, setup.id, (before) => ({
            ...before,
            items: [...(before.items ?? []), { ...entry, id: generateId() }],
          }))
    },
    setQuantity,
    removeEntry:
      (setup: SpecialSetup, { id: entryId, name }: SetupRow) =>
      (project: Project) => {
        const { project: next } = changeSetup(project, setup.id, (before) =>
          inEachList(before, (entries) => entries.filter(({ id }) => id !== entryId)),
        )
        // Entries without a link are known on the list by their name alone.
        const categoryName = setupCategoryName(cameraLetter, setup.name)
        const linkedItemIds = [...next.categories, ...next.temporaryGear]
          .filter((category) => category.name === categoryName)
          .flatMap(({ items }) => items.filter((row) => row.name === name).map(({ id }) => id))
        const linked = setup.items?.find(({ id }) => id === entryId)?.linkedItemId
        return removeOrphanSetupRows({
          project: next,
          linkedItemIds: linked ? [linked, ...linkedItemIds] : linkedItemIds,
        })
      },
  }
}
