import type { CameraPackage } from '@/types'

/** What the sections of one camera get. */
export interface PackageSectionProps {
  cameraPackage: CameraPackage
  /** Sets a value by its path, such as "rigging.scenarios". */
  set: (path: string, value: unknown) => void
  /** Changes several values at once; edits with the same key are one undo step. */
  change: (key: string, update: (cameraPackage: CameraPackage) => CameraPackage) => void
}
