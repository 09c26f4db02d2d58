import {
  type Context,
  createContext,
  type Dispatch,
  type RefObject,
  type SetStateAction,
  useContext,
  useMemo,
} from 'react'
import { useAppState } from '@/core/state'
import type { AppUser, AuthStatus } from '@/data/auth'
import type { IntegrityReport, ReferenceOptions, RepairOptions, RepairResult } from '@/data/integrity'
import type { Preferences } from '@/data/records/preferences'
import type { ProjectTemplate } from '@/data/records/templates'
import type { BackupSummary } from '@/data/storage-service'
import type { FullExportOptions, ImportPreview, RestoreOptions } from '@/data/storageService'
import type { UserProfile } from '@/data/user/userProfile'
import type { DeviceCatalog, DeviceLibraryState, LibraryItem, OpenRecord, Project } from '@/types'

export type ThemeName = 'light' | 'dark' | 'pink'
export type ThemeChoice = ThemeName | 'system'

/** Interface values and preferences. */
export interface UiSlice {
  status: string
  setStatus: (text: string) => void
  theme: ThemeChoice
  setTheme: (theme: ThemeChoice) => void
  storageRef: RefObject<unknown>
  showAutoBackups: boolean
  setShowAutoBackups: (show: boolean) => void
  autoBackupRetentionHours: number
  setAutoBackupRetentionHours: (hours: number) => void
  undoToastEnabled: boolean
  setUndoToastEnabled: (enabled: boolean) => void
  undoToastDurationMs: number
  setUndoToastDurationMs: (duration: number) => void
  calendarRegion: string
  setCalendarRegion: (region: string) => void
  savedSignature: string | null
  setSavedSignature: (signature: string | null) => void
  preferences: Preferences
  setPreferences: (update: Preferences | ((preferences: Preferences) => Preferences)) => void
  /** Loads the newest version; settles when that is on its way or could not be reached. */
  handleHardRefresh: () => Promise<void>
  fileInputRef: RefObject<HTMLInputElement | null>
  /** Null until the person chooses. */
  sidebarCollapsed: boolean | null
  setSidebarCollapsed: (collapsed: boolean) => void
  isHydrated: boolean
}

export type OwnProfile = UserProfile & { licenses: readonly string[] }
export type ProfileChanges = Partial<UserProfile> & { licenses?: string[] }

export interface AuthSlice {
  auth: {
    /** The signed-in person, also while their session has expired. */
    user: AppUser | null
    status: AuthStatus
    /** What others see of the person; null until it is read. */
    userProfile: OwnProfile | null
    actions: {
      /** Answers false when the person cancelled the backup that comes before their data is cleared. */
      signOut: (options?: { clearData?: boolean }) => Promise<boolean>
      updateProfile: (changes: ProfileChanges) => Promise<void>
      /** The code is that of an authenticator, for people who have one. */
      changeEmail: (password: string, newEmail: string, mfaCode?: string) => Promise<void>
      deleteAccount: (password: string, mfaCode?: string) => Promise<void>
    }
  }
}

export interface SyncSlice {
  syncStatus: string
  syncProgress: unknown
  pendingConflicts: readonly unknown[]
  syncActions: OpenRecord
}

export interface DevicesSlice {
  deviceLibrary: DeviceLibraryState
  setDeviceLibrary: Dispatch<SetStateAction<DeviceLibraryState>>
  /** The catalogue's devices as library items, made when first read. */
  readonly stockDeviceLibrary: readonly LibraryItem[]
  /** Catalogue, stock changes and custom devices in one; null while nothing is loaded. */
  deviceCatalog: DeviceCatalog | null
  catalogLoading: boolean
}

export interface TemplateManagerProps {
  templates: readonly ProjectTemplate[]
}

export interface DashboardSlice {
  dashboardData: { projects: readonly Project[] }
  dashboardActions: Pick<
    typeof import('@/core/projects'),
    'createProject' | 'updateProject' | 'archiveProject' | 'deleteProject' | 'moveToFolder'
  >
  resolveDisplayName: (uid: string) => string
  resolveStorageSource: (source: string) => string
  archivedProjectsList: readonly Project[]
  deletedProjectsList: readonly Project[]
  /** Removes the project and every trace of it on this device. */
  handleDeletePermanently: (id: string) => Promise<void>
  /** Brings a project back out of the archive. */
  handleRestoreProject: (id: string) => void
  /** Brings a project back out of the trash. */
  handleRestoreSoftDeleted: (id: string) => void
  workspaceProps: OpenRecord
  templateManagerProps: TemplateManagerProps
}

export type DashboardActions = Omit<
  DashboardSlice,
  'dashboardData' | 'archivedProjectsList' | 'deletedProjectsList' | 'templateManagerProps'
>

export interface DataStats {
  projectsCount: number
  templatesCount: number
  deviceLibraryCount: number
  storageUsedPercent: number | null
}

export interface StorageActionsSlice {
  /** Answers false when the user cancelled it; rejects when the file could not be made. */
  downloadBackup: (options?: Pick<FullExportOptions, 'signal' | 'onProgress'>) => Promise<boolean>
  /** What a backup file would bring; nothing changes. */
  previewBackup: (file: Blob, signal?: AbortSignal, onlyProjects?: boolean) => Promise<ImportPreview>
  /** Merges a backup file into the data; answers whether it could be read. */
  importBackup: (file: Blob, signal?: AbortSignal, onlyProjects?: boolean) => Promise<boolean>
  /** Saves an automatic backup as a file; answers false when the user cancelled it. Rejects while it is locked. */
  saveAutoBackup: (backup: BackupSummary) => Promise<boolean>
  restoreFromDeviceBackup: (storageKey?: string, options?: RestoreOptions) => Promise<unknown>
  handleFactoryReset: () => void
  storageService: unknown
  dataStats: DataStats
  /** Mends what can be mended without removing a record. */
  onDataCleanup: (options?: RepairOptions) => Promise<RepairResult>
  onDataVerify: (options?: ReferenceOptions) => Promise<IntegrityReport>
  /** Saves the data with what is wrong with it, for support. This and the next answer false when cancelled. */
  downloadDiagnostics: () => Promise<boolean>
  /** Everything that is known about the user, to read. */
  downloadPersonalData: StorageActionsSlice['downloadBackup']
  exportPdf: () => void
  exportProject: (projectId: string) => Promise<unknown>
  exportProjectBackupAsZip: (projectId: string) => Promise<unknown>
}

export interface ModalsSlice {
  showFactoryResetModal: boolean
  factoryResetModalStage: string
  factoryResetModalRef: RefObject<HTMLElement | null>
  isFactoryResetting: boolean
  closeFactoryResetModal: () => void
  onFactoryResetModalPrimary: () => void
}

export interface AppContextValue {
  ui: UiSlice
  auth: AuthSlice
  sync: SyncSlice
  devices: DevicesSlice
  viewModels: DashboardActions
  storageActions: StorageActionsSlice
  modals: ModalsSlice
}

type SliceContexts = { [K in keyof AppContextValue]: Context<AppContextValue[K] | null> }

const slice = <K extends keyof AppContextValue>() => createContext<AppContextValue[K] | null>(null)

/** The contexts in the order in which they are provided, the first outermost. */
export const appContexts: SliceContexts = {
  ui: slice<'ui'>(),
  auth: slice<'auth'>(),
  sync: slice<'sync'>(),
  devices: slice<'devices'>(),
  viewModels: slice<'viewModels'>(),
  storageActions: slice<'storageActions'>(),
  modals: slice<'modals'>(),
}

function useSlice<K extends keyof AppContextValue>(name: K): AppContextValue[K] {
  const value = useContext(appContexts[name] as Context<AppContextValue[K] | null>)
  if (!value) throw new Error(`The "${name}" context is read outside AppContextProvider`)
  return value
}

/** Look, preferences, and what else the interface remembers. */
export const useUiContext = () => useSlice('ui')
/** Who is signed in, and what they can do with their account. */
export const useAuthContext = () => useSlice('auth')
/** How sync goes, in one word. New screens use `useSyncStatus`. */
export const useSyncContext = () => useSlice('sync')
/** The user's own devices, those of the catalogue, and both in one. */
export const useDeviceContext = () => useSlice('devices')

/** The lists are made for their readers alone: a context that changed with each edit would search the whole page. */
export function useViewModelsContext(): DashboardSlice {
  const actions = useSlice('viewModels')
  const projects = useAppState((state) => state.projects)
  const templates = useAppState((state) => state.templates)
  return useMemo(
    () => ({
      ...actions,
      dashboardData: { projects },
      archivedProjectsList: projects.filter(({ archived, deletedAt }) => archived && !deletedAt),
      deletedProjectsList: projects.filter(({ deletedAt }) => deletedAt),
      templateManagerProps: { templates },
    }),
    [actions, projects, templates],
  )
}
/** Backups, imports, exports, and checks of the data. */
export const useStorageActionsContext = () => useSlice('storageActions')
/** The dialog that resets this device. */
export const useModalsContext = () => useSlice('modals')

/** The user's synced preferences with their setter. */
export function usePreferences() {
  const { preferences, setPreferences } = useUiContext()
  return { preferences, setPreferences }
}
