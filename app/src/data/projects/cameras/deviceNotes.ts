import { isRecord, ownValue } from '@/shared/utils/plain'
import type { CameraPackage } from '@/types'

const namesOf = (cameraPackage: CameraPackage, field: string): unknown[] => {
  const value = ownValue(cameraPackage, field)
  return (Array.isArray(value) ? value : [value]).filter(Boolean)
}

/** A note is about the device that somebody saw: whichever comes in its place begins without it. */
export function withoutOldNotes(before: CameraPackage, after: CameraPackage): CameraPackage {
  const { notes } = after
  if (!isRecord(notes) || notes !== before.notes) return after
  const kept = Object.entries(notes).filter(([field]) => {
    const names = namesOf(before, field)
    return !names.length || namesOf(after, field).some((name) => names.includes(name))
  })
  return kept.length === Object.keys(notes).length ? after : { ...after, notes: Object.fromEntries(kept) }
}
