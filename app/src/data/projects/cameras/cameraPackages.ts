import { generateId } from '@/shared/utils/generateId'
import type { CameraPackage, Project } from '@/types'
import { allCameraPackages, changeCameraPackages, defaultCameraName, letterOf } from './cameraLetters'

/** A package without any device; the label is the user's to change, the letter stays. */
export const newCameraPackage = (letterIndex = 0): CameraPackage => ({
  id: generateId(),
  label: defaultCameraName(letterOf(letterIndex)),
  letterIndex,
  camera: '',
  fizMotors: [],
  fizControllers: [],
  storageMedia: [],
  matteboxFilter: { filters: [] },
  specialSetups: [],
  setupTransitions: [],
})

/** The list of a project's settings in which permanent or temporary packages stand. */
export const packageListKey = (isTemporary: boolean) =>
  isTemporary ? 'temporaryCameraPackages' : 'cameraPackages'

export interface NewPackageOptions {
  isTemporary?: boolean
  /** Fields of the new package, such as the device choice of one that is copied. */
  fields?: Partial<CameraPackage>
}

/** Adds a package at the end of its list, under the next letter. */
export function addCameraPackage(
  project: Project,
  { isTemporary = false, fields }: NewPackageOptions = {},
): { project: Project; cameraPackage: CameraPackage } {
  const blank = newCameraPackage(allCameraPackages(project).length)
  const cameraPackage = { ...blank, ...fields, id: fields?.id || blank.id, letterIndex: blank.letterIndex }
  const key = packageListKey(isTemporary)
  return {
    cameraPackage,
    project: changeCameraPackages(project, (settings) => ({
      ...settings,
      [key]: [...(settings[key] ?? []), cameraPackage],
    })),
  }
}
