import type { RefObject } from 'react'
import type { DataStats, ModalsSlice, StorageActionsSlice, UiSlice } from '@/shared/contexts/appContexts'
import type { DeviceLibraryState } from '@/types'
import { useStableObject } from './useStableObject'

export { useDashboardViewModel } from './useDashboardViewModel'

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
  projectsApi: { projects: readonly unknown[] }
  templatesApi: { templates: readonly unknown[] }
  deviceLibrary: DeviceLibraryState
  lastSaved: string | null
  storageUsedPercent: number | null
}

export function useDataManagementViewModel({
  storageRef,
  projectsApi,
  templatesApi,
  deviceLibrary,
  lastSaved,
  storageUsedPercent,
  ...actions
}: DataManagementFields): StorageActionsSlice {
  const dataStats: DataStats = useStableObject({
    projectsCount: projectsApi.projects.length,
    templatesCount: templatesApi.templates.length,
    deviceLibraryCount: deviceLibrary.items.length,
    storageUsedPercent,
    lastBackupAt: lastSaved,
  })
  return useStableObject({ ...actions, storageService: storageRef.current, dataStats })
}
