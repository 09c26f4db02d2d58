import {
  allCameraPackages,
  assignCameraPackageLetters,
  findOnGearList,
  type GearListIndex,
  type NeededGear,
} from '@/data/projects'
import type { Shot } from '@/data/records/shots'
import type { Project, SelectedLens } from '@/types'

export interface ShotCamera {
  id: string
  index: number
  letter: string
  /** The camera's model, "" before somebody has chosen one. */
  model: string
}

export interface ShotLens {
  id: string
  name: string
  /** What a row has room for: "35 mm". */
  short: string
}

/** The cameras of a project, those for some days only included, by the ids that shots name. */
export function shotCameras(project: Pick<Project, 'settings'>): Map<string, ShotCamera> {
  const letters = assignCameraPackageLetters(project)
  const cameras = allCameraPackages(project).flatMap((entry): ShotCamera[] => {
    const letter = letters.get(entry.id)
    return letter ? [{ id: entry.id, ...letter, model: entry.camera ?? '' }] : []
  })
  return new Map(cameras.sort((a, b) => a.index - b.index).map((camera) => [camera.id, camera]))
}

type ProjectLenses = Pick<Project, 'projectRequirements'>

/** All lenses, with those for some days only. */
export function allLenses({ projectRequirements }: ProjectLenses): SelectedLens[] {
  const lenses = projectRequirements?.lenses as
    | { selectedLenses?: SelectedLens[]; temporaryLenses?: SelectedLens[] }
    | undefined
  return [...(lenses?.selectedLenses ?? []), ...(lenses?.temporaryLenses ?? [])]
}

export const shotLenses = (project: ProjectLenses): Map<string, ShotLens> =>
  new Map(
    allLenses(project).flatMap(({ id, name = '', focalLength }) =>
      id ? [[id, { id, name: name || focalLength || '', short: focalLength || name }]] : [],
    ),
  )

const lensWord = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '')

/** The lens that somebody calls by its name or focal length: "40" and "40 mm" are the same one. */
export function findShotLens(lenses: ReadonlyMap<string, ShotLens>, text = ''): ShotLens | undefined {
  const word = lensWord(text)
  return [...lenses.values()].find(
    ({ name, short }) =>
      word && [lensWord(name), lensWord(short), lensWord(short).replace(/mm$/, '')].includes(word),
  )
}

/** Everything that has to be there for a shot. */
export function gearOfShot(
  { camera_gear_id, lens_gear_id, equipment = [] }: Shot,
  cameras: ReadonlyMap<string, ShotCamera>,
  lenses: ReadonlyMap<string, ShotLens>,
): NeededGear[] {
  const camera = cameras.get(camera_gear_id ?? '')?.model
  const lens = lenses.get(lens_gear_id ?? '')?.name
  return [...(camera ? [{ name: camera }] : []), ...(lens ? [{ name: lens }] : []), ...equipment]
}

/** The needed gear that the gear list lacks, or has too few of. */
export const missingGear = (needed: readonly NeededGear[], index: GearListIndex): NeededGear[] =>
  needed.filter((gear) => gear.name && (findOnGearList(index, gear)?.quantity ?? 0) < (gear.qty || 1))
