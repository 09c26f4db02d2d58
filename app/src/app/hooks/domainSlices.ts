import { useMemo, useSyncExternalStore } from 'react'
import { useStore } from 'zustand'
import { setDeviceLibrary, useDeviceData, useDeviceLibrary } from '@/core/devices'
import { SYNC_EVENTS, syncEngine } from '@/data/sync'
import type { DevicesSlice, SyncSlice } from '@/shared/contexts/appContexts'
import type { OpenRecord } from '@/types'
import { insideStore } from '../boot/insideStore'

const nothing: OpenRecord = Object.freeze({})
const noRecords: readonly never[] = Object.freeze([])

const subscribeToSync = (listener: () => void) => syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, listener)

/** How sync goes, for `useSyncContext`. */
export function useSyncSlice(): SyncSlice {
  const syncStatus = useSyncExternalStore(subscribeToSync, syncEngine.getStatus)
  return useMemo(
    () => ({
      syncStatus,
      syncProgress: null,
      pendingConflicts: noRecords,
      syncActions: nothing,
    }),
    [syncStatus],
  )
}

/** The device library with its catalogue, for `useDeviceContext`. */
export function useDevicesSlice(): DevicesSlice {
  const deviceLibrary = useDeviceLibrary()
  const data = useDeviceData(useStore(insideStore))
  return useMemo(
    () => ({
      deviceLibrary,
      setDeviceLibrary,
      get stockDeviceLibrary() {
        return data.stockDeviceLibrary
      },
      deviceCatalog: data.deviceCatalog,
      catalogLoading: data.catalogLoading,
    }),
    [data, deviceLibrary],
  )
}
