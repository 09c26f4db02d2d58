/*
 * Puts together the value that feeds the application's contexts: interface, sign-in, sync,
 * devices, backups and the reset dialog. Backup and export actions are loaded when they are
 * called, not with the first page. The hooks in `viewModels` hand out the same object while its
 * fields stay the same, which works only because the functions passed to them are made once, at
 * module level.
 */
import { useRef } from 'react'
import { getAppState, useAppStateShallow, useIsStateLoaded } from '@/core/state'
import { signOutHere } from '@/data/auth'
import type { AppContextValue, StorageActionsSlice } from '@/shared/contexts/appContexts'
import { useFactoryReset } from '@/shared/hooks/storage/useFactoryReset'
import { eventBus } from '@/shared/services/eventBus'
import { storageService } from '../boot/loadAppState'
import { useAuthModel } from './auth/useAuthModel'
import { useDevicesSlice, useSyncSlice } from './domainSlices'
import { useStorageUsedPercent } from './useStorageUsedPercent'
import { useUiState } from './useUiState'
import { dashboardActions, useDataManagementViewModel, useFactoryResetViewModel } from './viewModels'

type Actions = typeof import('../boot/storageActions')

/** Loads an action when somebody first wants it: few visits do. */
const onDemand = <Name extends keyof Actions>(name: Name) =>
  (async (...input: unknown[]) => {
    // A module is evaluated once, so later calls get the one already loaded. The wrapper returns a
    // promise in any case, even for an action that would answer at once.
    const actions = await import('../boot/storageActions')
    return (actions[name] as (...input: unknown[]) => unknown)(...input)
  }) as Actions[Name]

/**
 * Made outside the hook on purpose: wrappers created during a render would be new each time, the
 * field by field comparison would fail, and all readers of the slice would render again.
 */
const storageActions: Omit<StorageActionsSlice, 'storageService' | 'dataStats'> = {
  downloadBackup: onDemand('downloadBackup'),
  previewBackup: onDemand('previewBackup'),
  importBackup: onDemand('importBackup'),
  saveAutoBackup: onDemand('saveAutoBackup'),
  restoreFromDeviceBackup: onDemand('restoreFromDeviceBackup'),
  // Only announces the wish. The steps of the reset itself are handed to `useFactoryReset` below.
  handleFactoryReset: () => eventBus.publish('factory-reset:open'),
  onDataCleanup: onDemand('cleanUpData'),
  // `getAppState()` runs after the import has finished, so the check sees the state of that
  // moment, not that of the click.
  onDataVerify: async (options) =>
    (await import('@/data/integrity/dataIntegrityService')).verifyDataIntegrity(getAppState(), options),
  downloadDiagnostics: onDemand('downloadDiagnostics'),
  downloadPersonalData: onDemand('downloadPersonalData'),
  exportPdf: () => eventBus.publish('project:export-pdf'),
  exportProject: onDemand('exportProject'),
  exportProjectBackupAsZip: onDemand('exportProjectBackupAsZip'),
}

/**
 * `storageService.factoryReset` is passed on without its object, so it must not depend on `this`
 * being the service.
 */
const factoryReset = {
  saveBackup: onDemand('downloadBackup'),
  endSession: signOutHere,
  reset: storageService.factoryReset,
}

/** Every slice that the contexts carry. Domains that are not there yet answer neutrally. */
export function useAppContextValue(): AppContextValue {
  const ui = useUiState(useIsStateLoaded())
  // React looks for readers of a changed context in the whole page. So none changes with what somebody types.
  const counts = useAppStateShallow(({ projects, templates, deviceLibrary }) => ({
    projectsCount: projects.length,
    templatesCount: templates.length,
    deviceLibraryCount: deviceLibrary.items.length,
  }))
  const factoryResetModalRef = useRef<HTMLElement>(null)

  // This outer object is new at each render; what readers compare are the slices in it. Going from
  // 3 projects to 4 changes `counts`, then `dataStats`, then `storageActions`. Renaming one of the
  // 3 changes none of them.
  return {
    ui,
    auth: useAuthModel(),
    sync: useSyncSlice(),
    devices: useDevicesSlice(),
    viewModels: dashboardActions,
    storageActions: useDataManagementViewModel({
      ...storageActions,
      storageRef: ui.storageRef,
      counts,
      storageUsedPercent: useStorageUsedPercent(),
    }),
    modals: useFactoryResetViewModel({ ...useFactoryReset(factoryReset), factoryResetModalRef }),
  }
}
