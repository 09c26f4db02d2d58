import type { RefObject } from 'react'
import type { DataStats, ModalsSlice, StorageActionsSlice, UiSlice } from '@/shared/contexts/appContexts'
import { useStableObject } from './useStableObject'

export { dashboardActions } from './dashboardActions'

type SidebarState = Pick<UiSlice, 'sidebarCollapsed' | 'setSidebarCollapsed'>

/** Values of the interface, as one object that stays the same while they do. */
export function useUiViewModel({
  storageApi,
  ...fields
}: Omit<UiSlice, keyof SidebarState> & { storageApi: SidebarState }): UiSlice {
  const { sidebarCollapsed, setSidebarCollapsed } = storageApi
  return useStableObject({ ...fields, sidebarCollapsed, setSidebarCollapsed })
}

/** The dialog that resets this device, as one object that stays the same while its values do. */
export const useFactoryResetViewModel = (fields: ModalsSlice): ModalsSlice => useStableObject(fields)

interface DataManagementFields extends Omit<StorageActionsSlice, 'storageService' | 'dataStats'> {
  storageRef: RefObject<unknown>
  counts: Pick<DataStats, 'projectsCount' | 'templatesCount' | 'deviceLibraryCount'>
  storageUsedPercent: number | null
}

/** Backups and checks, with how much there is, as one object that stays the same while its values do. */
export function useDataManagementViewModel({
  storageRef,
  counts,
  storageUsedPercent,
  ...actions
}: DataManagementFields): StorageActionsSlice {
  const dataStats: DataStats = useStableObject({
    ...counts,
    storageUsedPercent,
  })
  return useStableObject({ ...actions, storageService: storageRef.current, dataStats })
}
