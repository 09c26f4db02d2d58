import { useAppState } from '@/core/state'
import { camerasOf } from '@/data/projects'

const batteryCategory = 'Camera Batteries'

interface PoweredCamera {
  letter: string
  battery: string | undefined
  isTemporary?: boolean
}

/** How many batteries the list holds for a camera. */
export const useBatteriesOnList = (
  projectId: string,
  { letter, battery, isTemporary = false }: PoweredCamera,
): number =>
  useAppState(({ projects }) => {
    const project = projects.find(({ id }) => id === projectId)
    let count = 0
    for (const category of (isTemporary ? project?.temporaryGear : project?.categories) ?? [])
      for (const item of category.items) {
        const isForCamera =
          category.name === batteryCategory && camerasOf(item).some((camera) => camera.letter === letter)
        if (item.status !== 'canceled' && (isForCamera || (battery && item.name === battery)))
          count += Number(item.quantity) || 0
      }
    return count
  })
