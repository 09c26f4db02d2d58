import { useMemo, useRef } from 'react'
import * as projectsApi from '@/core/projects'
import { getAppState, installAppState, useAppState, useIsStateLoaded } from '@/core/state'
import { repairDataIntegrity, verifyDataIntegrity } from '@/data/integrity'
import { useTranslation } from '@/i18n'
import type { AppContextValue, StorageActionsSlice } from '@/shared/contexts/appContexts'
import { useFactoryReset } from '@/shared/hooks/storage/useFactoryReset'
import { sendWindowEvent } from '@/shared/services/windowEvents'
import { storageService } from '../boot/loadAppState'
import {
  downloadBackup,
  exportProject,
  exportProjectBackupAsZip,
  importBackup,
  restoreFromDeviceBackup,
} from '../boot/storageActions'
import {
  noShots,
  signedOut,
  useCommerceSlice,
  useContactsSlice,
  useDevicesSlice,
  useSyncSlice,
  useTimeTrackingSlice,
} from './domainSlices'
import { useStorageUsedPercent } from './useStorageUsedPercent'
import { useUiState } from './useUiState'
import { useDashboardViewModel, useDataManagementViewModel, useFactoryResetViewModel } from './viewModels'

/** Mends what can be mended without removing anything; answers what was done. */
async function cleanUpData() {
  const result = repairDataIntegrity(getAppState())
  if (result.repairedState && result.repairsMade) installAppState(result.repairedState)
  return result
}

const storageActions: Omit<StorageActionsSlice, 'storageService' | 'dataStats'> = {
  downloadBackup,
  importBackup,
  restoreFromDeviceBackup,
  handleFactoryReset: () => sendWindowEvent('factory-reset:open'),
  onDataCleanup: cleanUpData,
  onDataVerify: async () => verifyDataIntegrity(getAppState()),
  exportPdf: () => sendWindowEvent('project:export-pdf'),
  exportProject,
  exportProjectBackupAsZip,
}

const factoryReset = { saveBackup: downloadBackup, reset: storageService.factoryReset }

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
    viewModels: useDashboardViewModel(projects, templates),
    storageActions: useDataManagementViewModel({
      ...storageActions,
      storageRef: ui.storageRef,
      projectsApi: { projects },
      templatesApi: { templates },
      deviceLibrary,
      lastSaved: ui.lastSaved,
      storageUsedPercent: useStorageUsedPercent(),
    }),
    modals: useFactoryResetViewModel({ ...useFactoryReset(factoryReset), factoryResetModalRef }),
  }
}
