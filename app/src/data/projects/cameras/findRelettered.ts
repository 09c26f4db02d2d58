import {
  type AssignableCamera,
  assignCameraPackageLetters,
  cameraLabelOf,
  listCameraPackageLetters,
  type ProjectPackages,
} from './cameraLetters'

/** The camera that has another letter after a change, under its old name: removing one hands its letter to the last. */
export function findRelettered(
  before: ProjectPackages,
  after: ProjectPackages,
): AssignableCamera | undefined {
  const letters = assignCameraPackageLetters(after)
  return listCameraPackageLetters(before).flatMap((camera) => {
    const now = letters.get(camera.id)
    return now && now.letter !== camera.letter ? { ...camera, ...now, label: cameraLabelOf(now.letter) } : []
  })[0]
}
