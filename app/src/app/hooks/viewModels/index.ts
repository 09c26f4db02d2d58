import type { RefObject } from 'react'
import type { DataStats, ModalsSlice, StorageActionsSlice, UiSlice } from '@/shared/contexts/appContexts'
import { useStableObject } from './useStableObject'

export { dashboardActions } from './dashboardActions'

type SidebarState = Pick<UiSlice, 'sidebarCollapsed' | 'setSidebarCollapsed'>

export function useUiViewModel({
  storageApi,
  ...fields
}: Omit<UiSlice, keyof SidebarState> & { storageApi: SidebarState }): UiSlice {
  const { sidebarCollapsed, setSidebarCollapsed } = storageApi
  return useStableObject({ ...fields, sidebarCollapsed, setSidebarCollapsed })
}

export const useFactoryResetViewModel = (fields: ModalsSlice): ModalsSlice => useStableObject(fields)

interface DataManagementFields extends Omit<StorageActionsSlice, 'storageService' | 'dataStats'> {
  storageRef: RefObject<unknown>
  counts: Pick<DataStats, 'projectsCount' | 'templatesCount' | 'deviceLibraryCount'>
  storageUsedPercent: number | null
}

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
