import { useMemo } from 'react'
import { useProject } from '@/core/projects'
import { assignCameraPackageLetters, cameraNameOf, packageListKey } from '@/data/projects'
import type { CameraPackage, ProjectSettings } from '@/types'

export interface ProjectCamera {
  id: string
  /** 0 is A: decides letter and colour. */
  index: number
  letter: string
  /** The package's own label, else "Cam" and its position. */
  name: string
  isTemporary: boolean
  cameraPackage: CameraPackage
}

function listProjectCameras(settings: ProjectSettings | undefined): ProjectCamera[] {
  const letters = assignCameraPackageLetters({ settings })
  return [false, true].flatMap((isTemporary) =>
    (settings?.[packageListKey(isTemporary)] ?? []).filter(Boolean).map((cameraPackage, position) => ({
      id: cameraPackage.id,
      index: 0,
      letter: 'A',
      ...letters.get(cameraPackage.id),
      name: cameraNameOf(cameraPackage, position),
      isTemporary,
      cameraPackage,
    })),
  )
}

/** All cameras of a project with their letters, those of the whole shoot first. */
export function useProjectCameras(projectId: string): readonly ProjectCamera[] {
  const settings = useProject(projectId)?.settings
  return useMemo(() => listProjectCameras(settings), [settings])
}
