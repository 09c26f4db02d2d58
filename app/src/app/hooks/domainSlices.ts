import { useMemo, useSyncExternalStore } from 'react'
import { useStore } from 'zustand'
import { setDeviceLibrary, useDeviceCatalog, useDeviceLibrary } from '@/core/devices'
import { subscribeToSyncStatus, syncEngine } from '@/data/sync'
import type { DevicesSlice, SyncSlice } from '@/shared/contexts/appContexts'
import type { OpenRecord } from '@/types'
import { insideStore } from '../boot/insideStore'

const nothing: OpenRecord = Object.freeze({})
const noRecords: readonly never[] = Object.freeze([])

/** How sync goes, for `useSyncContext`. */
export function useSyncSlice(): SyncSlice {
  const syncStatus = useSyncExternalStore(subscribeToSyncStatus, syncEngine.getStatus)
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
  const data = useDeviceCatalog(useStore(insideStore))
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
