import { createStore } from 'zustand/vanilla'
import type { TakenReceipt } from '@/core/expenses'
import { generateId } from '@/shared/utils/generateId'

export type ImportedFile = TakenReceipt & {
  id: string
  /** What somebody has said; without it doubles are left out. */
  isWanted?: boolean
}

/** Files that came together, until somebody has gone through them. Their drafts are kept whatever becomes of this list. */
export const importedFiles = createStore<{ files: readonly ImportedFile[] }>(() => ({ files: [] }))

export const addImportedFiles = (taken: readonly TakenReceipt[]) =>
  importedFiles.setState(({ files }) => ({
    files: [...files, ...taken.map((receipt) => ({ ...receipt, id: generateId() }))],
  }))

export const chooseImportedFile = (id: string, isWanted: boolean) =>
  importedFiles.setState(({ files }) => ({
    files: files.map((file) => (file.id === id ? { ...file, isWanted } : file)),
  }))

export const clearImportedFiles = () => importedFiles.setState({ files: [] })
