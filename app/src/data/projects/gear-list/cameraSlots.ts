import type { GearItem } from '@/types'

interface RowCamera {
  /** Place of the camera, from 0: its colour. */
  index: number
  letter: string
}

/** The place of a camera by its label: "A Cam" is 0, "AA Cam" 26. */
function cameraOf(label: string): RowCamera | undefined {
  const letter = /^([A-Z]{1,2})\b/.exec(label)?.[1]
  if (!letter) return undefined
  const index = [...letter].reduce((sum, sign) => sum * 26 + sign.charCodeAt(0) - 64, 0) - 1
  return { index, letter }
}

/** The cameras of a row, each once. */
export function camerasOf({ cameraAssignment, cameraAssignments }: GearItem): RowCamera[] {
  const labels = Array.isArray(cameraAssignments) ? cameraAssignments : [cameraAssignment]
  const cameras = new Map<string, RowCamera>()
  for (const label of labels) {
    const camera = label ? cameraOf(label) : undefined
    if (camera) cameras.set(camera.letter, camera)
  }
  return [...cameras.values()].sort((a, b) => a.index - b.index)
}

/** The label of each unit's camera; empty where it has none. */
export function slotsOf({ cameraAssignment, cameraAssignments, quantity }: GearItem): string[] {
  const labels = Array.isArray(cameraAssignments) ? cameraAssignments : [cameraAssignment]
  const units = Math.max(1, Math.trunc(Number(quantity)) || 1, labels.length)
  return Array.from({ length: units }, (_, unit) => labels[unit] || '')
}

export const withSlots = (item: GearItem, slots: readonly string[]): GearItem => {
  const { cameraAssignment: _, ...rest } = item
  const first = slots.find(Boolean)
  return { ...rest, cameraAssignments: [...slots], ...(first && { cameraAssignment: first }) }
}
