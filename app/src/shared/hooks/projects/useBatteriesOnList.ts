import { useAppState } from '@/core/state'
import { camerasOf } from '@/data/projects'
import type { CameraPackage } from '@/types'

const batteryCategory = 'Camera Batteries'

/** How many batteries the list holds for a camera; one that is there for some days has them on its own card. */
export const useBatteriesOnList = (
  projectId: string,
  letter: string,
  { id, battery }: Pick<CameraPackage, 'id' | 'battery'>,
): number =>
  useAppState(({ projects }) => {
    const project = projects.find((other) => other.id === projectId)
    const isTemporary = project?.settings?.temporaryCameraPackages?.some((entry) => entry?.id === id)
    let count = 0
    for (const category of (isTemporary ? project?.temporaryGear : project?.categories) ?? []) {
      if (category.packageCardId && category.packageCardId !== id) continue
      for (const item of category.items) {
        const isForCamera =
          category.name === batteryCategory && camerasOf(item).some((camera) => camera.letter === letter)
        if (item.status !== 'canceled' && (isForCamera || (battery && item.name === battery)))
          count += Number(item.quantity) || 0
      }
    }
    return count
  })
