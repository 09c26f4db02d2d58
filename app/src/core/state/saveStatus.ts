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

export const useSaveStatus = (): SaveStatus => useStore(saveStatusStore)
