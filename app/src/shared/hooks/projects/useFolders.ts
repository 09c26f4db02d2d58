/*
 * Keeps the user's project folders in one persisted setting that all users of the hook share. The
 * actions change it through updater functions that receive the present list, and the hook
 * subscribes to the setting's store and asks for the stored list on mount. The actions stand
 * outside the hook, so they are the same functions in each render.
 */
import { useEffect } from 'react'
import { useStore } from 'zustand'
import { providerColors } from '@/data/projects'
import { projectFolders } from '@/data/records/projectFolders'
import { createUserSetting } from '@/data/storage'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso } from '@/shared/utils/plain'

/** A place for projects, which name it in `folderId`. */
export interface ProjectFolder {
  id: string
  name: string
  /** The colour, as CSS writes it. */
  color: string
  createdAt: string
}

/**
 * The names go by position in providerColors; the next line only puts the same eight colours into
 * another order for folders.
 */
const [green, blue, purple, orange, teal, rose, olive, indigo] = providerColors
export const folderColors: readonly string[] = [blue, orange, teal, purple, green, rose, olive, indigo]

const isFolder = (value: unknown): value is ProjectFolder =>
  isRecord(value) && typeof value.id === 'string' && typeof value.name === 'string'

const setting = createUserSetting<readonly ProjectFolder[]>({
  kind: projectFolders,
  initial: [],
  // Anything but an array answers undefined. Entries without a text as id and name are dropped,
  // while colour and creation time are not checked.
  read: (stored) => (Array.isArray(stored) ? stored.filter(isFolder) : undefined),
  writeWarning: { message: '[Folders] IDB persist returned not-ok', source: 'useFolders.saveFolders' },
  loadWarning: { message: '[Folders] The folders could not be loaded', source: 'useFolders' },
})

export const saveFolders = (folders: readonly ProjectFolder[]) => setting.write(folders)

const changeOne = (id: string, fields: Partial<ProjectFolder>) =>
  setting.update((folders) => folders.map((folder) => (folder.id === id ? { ...folder, ...fields } : folder)))

const actions = {
  /** Answers the new id, or nothing for an empty name. */
  addFolder(name: string, color?: string): string | undefined {
    const trimmed = name.trim()
    if (!trimmed) return undefined
    const id = generateId()
    // The colour follows from the length of the list at the time of the update: the first folder
    // gets index 0, blue, and with eight folders there 8 % 8 starts at blue again.
    setting.update((folders) => [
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
  /** Deletes a folder. Its projects stay, outside of any folder. Answers what puts them and the folder back. */
  deleteFolder(id: string): () => void {
    // The list from before the deletion is kept for the way back, as the present one no longer has
    // the folder.
    const folders = setting.store.getState().value
    const place = folders.findIndex((folder) => folder.id === id)
    setting.update((present) => present.filter((folder) => folder.id !== id))
    // Only the deleted folder goes back into the present list, so changes made in between stay.
    // With a, b, c and b deleted, place is 1 and slice(1, 2) gives b. For an unknown id, place is
    // -1 and slice(-1, 0) is empty, so nothing is inserted.
    return () => setting.update((present) => present.toSpliced(place, 0, ...folders.slice(place, place + 1)))
  },
}

/** The folders of the dashboard, and what changes them. */
export function useFolders() {
  const folders = useStore(setting.store, (state) => state.value)
  useEffect(() => void setting.ensureLoaded(), [])
  return { folders, folderColors, ...actions }
}
