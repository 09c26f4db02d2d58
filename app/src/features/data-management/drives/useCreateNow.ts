import type { OpenDay } from '../wizard/useOffloadDay'
import type { useCreateFolders } from './useCreateFolders'

/** One press: the browser asks for each drive if it has to, then the folders are made. */
export function useCreateNow(
  { dataProject, day, tree, drives, reconnectDrives, refreshDrives }: OpenDay,
  { creation, create }: ReturnType<typeof useCreateFolders>,
) {
  const createNow = async () => {
    if (!tree) return
    const reachable = await reconnectDrives(drives)
    await create(dataProject, day, tree, reachable)
    await refreshDrives()
  }
  return { createNow, isRunning: creation?.isRunning ?? false }
}
