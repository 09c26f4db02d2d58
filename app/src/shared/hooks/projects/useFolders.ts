import { useEffect } from 'react'
import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import { getAppSetting, putAppSetting } from '@/data/storage'
import { SYNC_EVENTS, syncEngine } from '@/data/sync'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { reportError, reportWarn } from '@/shared/services/logger'
import { appStorage, getSetting } from '@/shared/services/settings'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso } from '@/shared/utils/plain'
import { providerColors } from '@/shared/utils/project/providers'

/** A place for projects, which name it in `folderId`. */
export interface ProjectFolder {
  id: string
  name: string
  /** A CSS colour. */
  color: string
  createdAt: string
}

/** Also the key under which older versions kept the list in local storage. */
const settingId = 'projectFolders'
const entityType = 'projectFolders'

const [green, blue, purple, orange, teal, rose, olive, indigo] = providerColors
export const folderColors: readonly string[] = [blue, orange, teal, purple, green, rose, olive, indigo]

interface FolderList {
  folders: readonly ProjectFolder[]
  /** Before the saved list is there, a change would replace it. */
  isLoaded: boolean
}

const store = createStore<FolderList>(() => ({ folders: [], isLoaded: false }))

const isFolder = (value: unknown): value is ProjectFolder =>
  isRecord(value) && typeof value.id === 'string' && typeof value.name === 'string'

const replace = (list: unknown) =>
  store.setState({ folders: Array.isArray(list) ? list.filter(isFolder) : [], isLoaded: true })

async function load(): Promise<void> {
  const saved = await getAppSetting(settingId)
  // Nothing also means "could not be read": what is known then stays.
  if (saved === undefined && store.getState().isLoaded) return
  replace(saved ?? getSetting<unknown>(settingId, []))
}

let loading: Promise<void> | undefined

/** Starts with the first screen that shows folders; from then on follows other tabs and devices. */
function ensureLoaded(): Promise<void> {
  if (!loading) {
    loading = load()
    document.addEventListener('visibilitychange', () => {
      if (document.visibilityState === 'visible') void load()
    })
    syncEngine.subscribe(SYNC_EVENTS.REMOTE_UPDATE, ({ detail }) => {
      if (detail?.type === entityType) replace(detail.data?.folders)
    })
  }
  return loading
}

export async function saveFolders(folders: readonly ProjectFolder[]): Promise<void> {
  store.setState({ folders, isLoaded: true })
  syncEngine.enqueueChange(entityType, 'global', { folders }).catch(() => {}) // Sync sends the next change.
  const source = 'useFolders.saveFolders'
  try {
    const { ok, error } = await putAppSetting(settingId, folders)
    if (!ok) {
      reportWarn({ message: '[Folders] IDB persist returned not-ok', error, source })
      return
    }
    appStorage.remove(settingId)
    await keyValueStore.removeItem(settingId)
  } catch (error) {
    reportError({ message: '[Folders] Failed to persist folders to IDB', error, source })
  }
}

function change(update: (folders: readonly ProjectFolder[]) => readonly ProjectFolder[]): void {
  const apply = () => {
    const { folders } = store.getState()
    const next = update(folders)
    if (next !== folders) void saveFolders(next)
  }
  if (store.getState().isLoaded) apply()
  else void ensureLoaded().then(apply)
}

const changeOne = (id: string, fields: Partial<ProjectFolder>) =>
  change((folders) => folders.map((folder) => (folder.id === id ? { ...folder, ...fields } : folder)))

const actions = {
  /** Answers the new id, or nothing for an empty name. */
  addFolder(name: string, color?: string): string | undefined {
    const trimmed = name.trim()
    if (!trimmed) return undefined
    const id = generateId()
    change((folders) => [
      ...folders,
      {
        id,
        name: trimmed,
        color: color || (folderColors[folders.length % folderColors.length] as string),
        createdAt: nowIso(),
      },
    ])
    return id
  },
  renameFolder(id: string, name: string): void {
    if (name.trim()) changeOne(id, { name: name.trim() })
  },
  updateFolderColor: (id: string, color: string): void => changeOne(id, { color }),
  /** Its projects stay, outside of any folder. */
  deleteFolder: (id: string): void => change((folders) => folders.filter((folder) => folder.id !== id)),
}

export function useFolders() {
  const folders = useStore(store, (state) => state.folders)
  useEffect(() => void ensureLoaded(), [])
  return { folders, folderColors, ...actions }
}
