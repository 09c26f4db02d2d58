import { useMemo, useRef } from 'react'
import * as projectsApi from '@/core/projects'
import { useAppState, useIsStateLoaded } from '@/core/state'
import { useTranslation } from '@/i18n'
import type { AppContextValue, ModalsSlice, StorageActionsSlice } from '@/shared/contexts/appContexts'
import { sendWindowEvent } from '@/shared/services/windowEvents'
import {
  noShots,
  signedOut,
  useCommerceSlice,
  useContactsSlice,
  useDashboardSlice,
  useDevicesSlice,
  useSyncSlice,
  useTimeTrackingSlice,
} from './domainSlices'
import { useUiState } from './useUiState'
import { useDataManagementViewModel, useFactoryResetViewModel } from './viewModels'

const notYet = async () => null

const storageActions: Omit<StorageActionsSlice, 'storageService' | 'dataStats'> = {
  downloadBackup: notYet,
  restoreFromDeviceBackup: notYet,
  handleFactoryReset: () => sendWindowEvent('factory-reset:open'),
  onDataCleanup: notYet,
  onDataVerify: notYet,
  exportPdf: () => sendWindowEvent('project:export-pdf'),
  exportProject: notYet,
  exportProjectBackupAsZip: notYet,
}

const closedFactoryReset: Omit<ModalsSlice, 'factoryResetModalRef'> = {
  showFactoryResetModal: false,
  factoryResetModalStage: '',
  isFactoryResetting: false,
  closeFactoryResetModal: () => {},
  onFactoryResetModalPrimary: () => {},
}

/** Every slice that the contexts carry. Domains that are not there yet answer neutrally. */
export function useAppContextValue(): AppContextValue {
  const i18n = useTranslation()
  const ui = useUiState(useIsStateLoaded())
  const projects = useAppState((state) => state.projects)
  const templates = useAppState((state) => state.templates)
  const deviceLibrary = useAppState((state) => state.deviceLibrary)
  const factoryResetModalRef = useRef<HTMLElement>(null)

  return {
    i18n,
    ui,
    auth: signedOut,
    sync: useSyncSlice(),
    projects: useMemo(() => ({ projects, projectsApi }), [projects]),
    devices: useDevicesSlice(),
    contacts: useContactsSlice(),
    commerce: useCommerceSlice(),
    timeTracking: useTimeTrackingSlice(),
    shotlist: noShots,
    viewModels: useDashboardSlice(projects),
    storageActions: useDataManagementViewModel({
      ...storageActions,
      storageRef: ui.storageRef,
      projectsApi: { projects },
      templatesApi: { templates },
      deviceLibrary,
      lastSaved: ui.lastSaved,
      storageUsedPercent: null,
    }),
    modals: useFactoryResetViewModel({ ...closedFactoryReset, factoryResetModalRef }),
  }
}
