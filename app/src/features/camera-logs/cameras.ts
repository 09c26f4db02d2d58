import { cameraKey } from '@/data/camera-logs'
import { assignCameraPackageLetters } from '@/data/projects'
import type { Project } from '@/types'

const usualLetters = ['A', 'B', 'C', 'D']

/** The cameras that a take can belong to. */
export function cameraLettersOf(project: Project): string[] {
  const letters = [...assignCameraPackageLetters(project).values()]
  return letters.length ? letters.sort((a, b) => a.index - b.index).map(({ letter }) => letter) : usualLetters
}

/** Which tape a letter has; "AA" follows "Z". */
export const cameraIndexOf = (letter: string | undefined): number | null => {
  const key = cameraKey(letter)
  if (!/^[A-Z]{1,2}$/.test(key)) return key ? 0 : null
  return [...key].reduce((index, sign) => index * 26 + sign.charCodeAt(0) - 64, 0) - 1
}
