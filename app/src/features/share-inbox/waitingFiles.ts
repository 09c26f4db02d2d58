import { getRecord, removeRecord } from '@/core/records'
import { whenSaved } from '@/core/state'
import { sharedDocuments } from '@/data/records/sharedDocuments'
import {
  deleteInboxFile,
  readSharedDocument,
  removeStagedFile,
  type SharedDocument,
  type StagedFile,
} from '@/data/share'
import { compareNames } from '@/shared/utils/compareNames'

/** A file that has no place yet, on this device alone or in the inbox of the account. */
export interface WaitingFile {
  id: string
  name: string
  mimeType: string
  size: number
  receivedAt: number
  /** Answers null where the file can't be had now. */
  read: () => Promise<Blob | null>
  /** The stored file, where it is on this device alone. */
  staged?: StagedFile
}

export const fromStaged = (staged: StagedFile): WaitingFile => ({
  ...staged,
  read: async () => staged.blob,
  staged,
})

const fromDocument = (document: SharedDocument): WaitingFile => ({
  ...document,
  read: () => readSharedDocument(document),
})

/** The newest first, and what came together by name. */
export const inOrder = (files: readonly WaitingFile[]): WaitingFile[] =>
  files.toSorted((a, b) => b.receivedAt - a.receivedAt || compareNames(a.name, b.name))

/** Each file once: one that was on its way into the inbox stands in both lists. */
export function joinWaitingFiles(
  staged: readonly StagedFile[],
  documents: readonly SharedDocument[],
): WaitingFile[] {
  const listed = new Set(documents.map(({ id }) => id))
  return inOrder([
    ...documents.map(fromDocument),
    ...staged.filter(({ id }) => !listed.has(id)).map(fromStaged),
  ])
}

/** Deletes a file for good, wherever it lies. */
export async function removeWaitingFile(id: string): Promise<void> {
  const document = getRecord(sharedDocuments, id)
  if (document) {
    removeRecord(sharedDocuments, id, { isAutomatic: true })
    await whenSaved()
    await deleteInboxFile(document)
  }
  await removeStagedFile(id)
}
