/*
 * Turns the camera categories of an export into header entries with a label, a letter, a colour
 * and five texts taken from the first row.
 */
import { cameraColor } from '@/shared/utils/cameraColors'
import type { Category } from '@/types'
import { letterOf } from './cameraLetters'

export interface CameraHeaderEntry {
  label: string
  letter: string
  color: string
  values: [string, string, string, string, string]
}

/** The head of each camera category in an export: what the first row says of the camera, in five texts. */
export function buildCameraPackageLabels(
  categories: readonly Category[],
  isCameraCategory: (name: string) => boolean,
  { cameraColors }: { cameraColors?: unknown } = {},
): CameraHeaderEntry[] {
  return categories
    .filter(({ name }) => isCameraCategory(name ?? ''))
    .map(({ name, items: [first] }, index) => {
      // The index counts only the categories that passed the filter, so letters have no gaps.
      const letter = letterOf(index)
      const details = first?.details ?? ''
      // Details without a "|" are ignored. Name "Body" with details "4K | 25" gives "Body", "4K",
      // "25" and two empty texts.
      const texts = [first?.name ?? '', ...(details.includes('|') ? details.split('|') : [])]
        .map((text) => text.trim())
        .filter(Boolean)
      return {
        label: name?.trim() || `Camera ${letter}`,
        letter,
        color: cameraColor(index, cameraColors).color,
        values: Array.from({ length: 5 }, (_, place) => texts[place] ?? '') as CameraHeaderEntry['values'],
      }
    })
}
