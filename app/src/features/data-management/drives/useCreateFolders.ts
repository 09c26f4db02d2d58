import { useRef, useState } from 'react'
import { sessionForDay } from '@/core/data-management'
import type { ResolvedFolder } from '@/data/folder-templates'
import type { DataProject } from '@/data/records/dataProjects'
import type { ShootingDay } from '@/data/records/shootingDays'
import { createFolders, keysOf, type MadeFolder } from './driveFolders'
import type { Drive } from './useDrives'

export interface Creation {
  /** The folders that were made, by the handle id of their drive. */
  made: Readonly<Record<string, readonly MadeFolder[]>>
  /** How many folders each drive gets. */
  count: number
  isRunning: boolean
  /** All folders stand on all drives. */
  isWhole: boolean
}

const hasFailed = ({ outcome }: MadeFolder) => 'error' in outcome

/** Makes a day's folders on its drives. Running it again, or for a later day, finds what is there. */
export function useCreateFolders() {
  const [creation, setCreation] = useState<Creation | null>(null)
  const stop = useRef<AbortController>(null)

  async function create(
    dataProject: DataProject,
    day: ShootingDay,
    tree: readonly ResolvedFolder[],
    drives: readonly Drive[],
  ): Promise<void> {
    const controller = new AbortController()
    stop.current = controller
    const made: Record<string, MadeFolder[]> = {}
    const count = keysOf(tree).length
    const isWhole = () =>
      drives.every(({ handleId }) => made[handleId]?.length === count && !made[handleId]?.some(hasFailed))
    const show = (isRunning: boolean) =>
      setCreation({ made: { ...made }, count, isRunning, isWhole: !isRunning && isWhole() })
    show(true)
    const cancelled = new Promise<void>((resolve) => {
      controller.signal.addEventListener('abort', () => resolve())
    })
    const work = Promise.all(
      drives.map(async ({ handle, handleId }) => {
        if (!handle) return
        const list: MadeFolder[] = []
        await createFolders(
          handle,
          tree,
          (folder) => {
            list.push(folder)
            made[handleId] = [...list]
            show(true)
          },
          controller.signal,
        )
      }),
    )
    // A drive that hangs answers nothing, not even that somebody cancels.
    await Promise.race([work, cancelled])
    const written = drives.filter(({ handleId }) => made[handleId]?.some((folder) => !hasFailed(folder)))
    if (written.length) sessionForDay(day, dataProject, written)
    show(false)
  }
  return { creation, create, cancel: () => stop.current?.abort() }
}
