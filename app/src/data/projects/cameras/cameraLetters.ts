import type { CameraPackage, Category, GearItem, Project } from '@/types'

export interface CameraLetter {
  index: number
  letter: string
}

export interface AssignableCamera extends CameraLetter {
  /** The id of the camera's package. */
  id: string
  /** What rows store: "A Cam". */
  label: string
  /** What people read. */
  name: string
}

export type ProjectPackages = Pick<Project, 'settings'>

/** 0 is "A", 25 "Z", 26 "AA". */
export const letterOf = (index: number): string =>
  (index >= 26 ? letterOf(Math.floor(index / 26) - 1) : '') + String.fromCharCode(65 + (index % 26))

export const cameraLabelOf = (letter: string): string => `${letter} Cam`

/** What a camera is called before somebody names it. */
export const defaultCameraName = (letter: string): string => `Cam ${letter}`

/** The names that only say the letter. */
export const namesByLetter = [defaultCameraName, cameraLabelOf] as const

/** What people read of a camera everywhere: its own label, else its place in its list. */
export const cameraNameOf = ({ label }: CameraPackage, position: number): string =>
  label?.trim() || `Cam ${position + 1}`

/** All packages of a project, the permanent ones first. */
export function allCameraPackages({ settings }: ProjectPackages): CameraPackage[] {
  const lists = [settings?.cameraPackages, settings?.temporaryCameraPackages]
  return lists.flatMap((list) => (Array.isArray(list) ? list.filter((entry) => entry?.id) : []))
}

/** Package id to letter; a package keeps its stored letter while that is free and in range. */
export function assignCameraPackageLetters(project: ProjectPackages): Map<string, CameraLetter> {
  const packages = allCameraPackages(project)
  const taken = new Set<number>()
  const indexes = packages.map(({ letterIndex }) => {
    if (letterIndex === undefined || letterIndex === null) return -1
    const index = Number(letterIndex)
    if (!Number.isInteger(index) || index < 0 || index >= packages.length || taken.has(index)) return -1
    taken.add(index)
    return index
  })
  let free = 0
  return new Map(
    packages.map(({ id }, position) => {
      let index = indexes[position] ?? -1
      if (index < 0) {
        while (taken.has(free)) free++
        taken.add(free)
        index = free
      }
      return [id, { index, letter: letterOf(index) }]
    }),
  )
}

/** The cameras that rows can be assigned to: the packages with a camera chosen. */
export function listCameraPackageLetters({ settings }: ProjectPackages): AssignableCamera[] {
  const letters = assignCameraPackageLetters({ settings })
  const named = [settings?.cameraPackages, settings?.temporaryCameraPackages].flatMap((list) =>
    allCameraPackages({ settings: { cameraPackages: list } }).map((entry, position) => ({
      ...entry,
      name: cameraNameOf(entry, position),
    })),
  )
  return named
    .filter(({ camera }) => camera)
    .map(({ id, name }, position) => {
      const { index, letter } = letters.get(id) ?? { index: position, letter: letterOf(position) }
      return { id, label: cameraLabelOf(letter), letter, index, name }
    })
}

/** Writes each package's letter on it, so that it survives when other packages are moved or removed. */
export function storeCameraLetters<T extends ProjectPackages>(project: T): T {
  const letters = assignCameraPackageLetters(project)
  let changed = false
  const store = (list: CameraPackage[] | undefined) =>
    Array.isArray(list)
      ? list.map((entry) => {
          const letter = entry?.id ? letters.get(entry.id) : undefined
          if (!letter || letter.index === entry.letterIndex) return entry
          changed = true
          return { ...entry, letterIndex: letter.index }
        })
      : list
  const { settings } = project
  const cameraPackages = store(settings?.cameraPackages)
  const temporaryCameraPackages = store(settings?.temporaryCameraPackages)
  return changed
    ? {
        ...project,
        settings: {
          ...settings,
          ...(cameraPackages && { cameraPackages }),
          ...(temporaryCameraPackages && { temporaryCameraPackages }),
        },
      }
    : project
}

/** Every row with its cameras renamed; a label mapped to nothing is dropped. */
function relabelRows(categories: Category[], newLabels: Map<string, string | undefined>): Category[] {
  const relabel = <T>(label: T) => (newLabels.has(label as string) ? newLabels.get(label as string) : label)
  const relabelItem = (item: GearItem): GearItem => {
    const { cameraAssignment, cameraAssignments } = item
    const affected =
      newLabels.has(cameraAssignment ?? '') ||
      (Array.isArray(cameraAssignments) && cameraAssignments.some((label) => newLabels.has(label ?? '')))
    if (!affected) return item
    const next = { ...item }
    // Units keep their places: the slot of a removed camera becomes empty.
    if (Array.isArray(cameraAssignments))
      next.cameraAssignments = cameraAssignments.map((label) => relabel(label) ?? '')
    const first = relabel(cameraAssignment) || next.cameraAssignments?.find(Boolean)
    if (first) next.cameraAssignment = first
    else delete next.cameraAssignment
    return next
  }
  const renameSetupCategory = (name: string) => {
    for (const [from, to] of newLabels) {
      if (to && name.startsWith(`${from} - `)) return to + name.slice(from.length)
    }
    return name
  }
  return categories.map((category) => {
    const items = category.items.map(relabelItem)
    const holdsSetup = category.items.some(({ source }) => source === 'special-setup')
    const name = holdsSetup ? renameSetupCategory(category.name) : category.name
    const same = name === category.name && items.every((item, index) => item === category.items[index])
    return same ? category : { ...category, name, items }
  })
}

type Letters = ReadonlyMap<string, CameraLetter>

/**
 * Brings rows and names that say a letter in line when cameras get others. The labels of cameras that `after` lacks
 * leave the rows.
 */
export function followLetters(project: Project, before: Letters, after: Letters): Project {
  const newLabels = new Map<string, string | undefined>()
  const newNames = new Map<string, string>()
  for (const [id, { letter }] of before) {
    const now = after.get(id)?.letter
    if (now === letter) continue
    newLabels.set(cameraLabelOf(letter), now && cameraLabelOf(now))
    if (!now) continue
    // A name that only says the letter follows it.
    for (const nameOf of namesByLetter) newNames.set(`${id} ${nameOf(letter)}`, nameOf(now))
  }
  if (!newLabels.size) return project
  const rename = (list: CameraPackage[] | undefined) =>
    list?.map((entry) => {
      const label = newNames.get(`${entry?.id} ${entry?.label?.trim()}`)
      return label ? { ...entry, label } : entry
    })
  return {
    ...project,
    settings: {
      ...project.settings,
      cameraPackages: rename(project.settings?.cameraPackages),
      temporaryCameraPackages: rename(project.settings?.temporaryCameraPackages),
    },
    // Two windows that merge a project may hold its rows apart from it.
    categories: project.categories && relabelRows(project.categories, newLabels),
    temporaryGear: project.temporaryGear && relabelRows(project.temporaryGear, newLabels),
  }
}

/**
 * Changes the lists of packages and, in the same update, the labels on all rows: a package's letter can
 * change when another one is removed, while rows store it as text.
 */
export function changeCameraPackages(
  project: Project,
  change: (settings: NonNullable<Project['settings']>) => NonNullable<Project['settings']>,
): Project {
  const { settings = {} } = storeCameraLetters(project)
  const next = storeCameraLetters({ ...project, settings: change(settings) })
  return followLetters(next, assignCameraPackageLetters(project), assignCameraPackageLetters(next))
}
