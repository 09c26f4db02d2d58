import { useAppStateShallow } from '@/core/state'
import { camerasOf } from '@/data/projects'
import type { CameraPackage } from '@/types'

const batteryCategory = 'Camera Batteries'

/**
 * How many batteries the list holds for a camera, and how many cameras share them; one that is there for some days has them
 * on its own card.
 */
export const useBatteriesOnList = (
  projectId: string,
  letter: string,
  { id, battery }: Pick<CameraPackage, 'id' | 'battery'>,
): { units: number; cameras: number } =>
  useAppStateShallow(({ projects }) => {
    const project = projects.find((other) => other.id === projectId)
    const isTemporary = project?.settings?.temporaryCameraPackages?.some((entry) => entry?.id === id)
    let units = 0
    const letters = new Set([letter])
    for (const category of (isTemporary ? project?.temporaryGear : project?.categories) ?? []) {
      if (category.packageCardId && category.packageCardId !== id) continue
      // Those of the monitors away from the camera are no spare ones, also of the same model.
      if (category.name === 'Monitoring Batteries') continue
      for (const item of category.items) {
        const isForCamera =
          category.name === batteryCategory && camerasOf(item).some((camera) => camera.letter === letter)
        if (item.status === 'canceled' || !(isForCamera || (battery && item.name === battery))) continue
        units += Number(item.quantity) || 0
        for (const camera of camerasOf(item)) letters.add(camera.letter)
      }
    }
    return { units, cameras: letters.size }
  })
