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

/** Settles once all edits are kept on the device: before that, nothing may go that they replace. */
export const whenSaved = (): Promise<void> =>
  new Promise((resolve) => {
    if (!saveStatusStore.getState().isPending) return resolve()
    const stop = saveStatusStore.subscribe(({ isPending }) => {
      if (isPending) return
      stop()
      resolve()
    })
  })
