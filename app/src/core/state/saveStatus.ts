import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import type { SaveStatus } from '@/data/storageService'

/** Whether everything that the user entered is kept on the device. */
export const saveStatusStore = createStore<SaveStatus>(() => ({
  isPending: false,
  lastSavedAt: null,
  failure: null,
  refused: [],
}))

/** Whether all edits are on the disk, and why not. */
export const useSaveStatus = (): SaveStatus => useStore(saveStatusStore)

const whenStatus = (isReached: (status: SaveStatus) => boolean): Promise<void> =>
  new Promise((resolve) => {
    if (isReached(saveStatusStore.getState())) return resolve()
    const stop = saveStatusStore.subscribe((status) => {
      if (!isReached(status)) return
      stop()
      resolve()
    })
  })

/** Settles once all edits are kept on the device: before that, nothing may go that they replace. */
export const whenSaved = (): Promise<void> => whenStatus(({ isPending }) => !isPending)

/** Whether all edits have reached the device. After a failure it doesn't wait for the next try: the page tells of it. */
export async function isAllSaved(): Promise<boolean> {
  await whenStatus(({ isPending, failure }) => !isPending || !!failure)
  return !saveStatusStore.getState().isPending
}
