import {
  mapList,
  mapRecords,
  nameOf,
  rowsOf,
  text,
  withFields,
  withRowIds,
  withShapes,
} from '@/shared/utils/shape'
import type { FileRefusal } from '../../cloud-storage/isUnfit'
import { documentTypeOf } from '../../documents/documentTypes'
import { projectSection } from '../../recordSection'

export interface DocumentVersion {
  id: string
  version: number
  /** "{OPFS}:documents/" with the project and the file. */
  file_path: string
  cloud_path: string
  file_size: number
  /** ISO 8601. */
  uploaded_at: string
  uploaded_by: string
}

/** A file or a link that lies with a project. */
export interface ProjectDocument {
  id: string
  kind: 'file' | 'link'
  file_name: string
  document_type: string
  /** Empty for a document that lies in no folder. */
  folder_id: string
  notes: string
  uploaded_at: string
  updated_at: string
  uploaded_by: string
  /** Address of a link; files have none. */
  url?: string
  /** Media type of a file. Like everything below, links don't have it. */
  file_type?: string
  file_size?: number
  file_path?: string
  /** Where the copy in the cloud lies, or will lie once it is uploaded. */
  cloud_path?: string
  /** Set once the server has refused the file: the person's other devices would wait for it in vain. */
  refusal?: FileRefusal
  /** Marks a copy that waits to be uploaded. */
  pendingClientToken?: string | null
  /** Uploads that are under way stand in this device's own queue, not here. */
  sync_status?: 'local_only' | 'synced'
  version?: number
  /** Up to ten versions, the oldest first. */
  versions?: DocumentVersion[]
}

export interface DocumentFolder {
  id: string
  name: string
}

declare module '@/types/project' {
  interface ProjectSections {
    documents?: ProjectDocument[]
    documentFolders?: DocumentFolder[]
  }
}

const fields = {
  folder_id: 'text',
  notes: 'text',
  uploaded_at: 'text',
  updated_at: 'text',
  uploaded_by: 'text',
  url: 'text',
  file_type: 'text',
  file_path: 'text',
  cloud_path: 'text',
} as const

/** Two people may have stored a new version at once: both stay, numbered by their time, and the later one counts. */
function inOrder(document: ProjectDocument): ProjectDocument {
  const rows = mapRecords<DocumentVersion>(document.versions, (version) => version)
  const versions = withRowIds(rows, ({ file_path }) => file_path)
  const isOrdered = versions.every(({ version, uploaded_at }, index) => {
    const before = versions[index - 1]
    return !before || (before.version < version && before.uploaded_at <= uploaded_at)
  })
  const last = versions.at(-1)
  if (!last || (isOrdered && last.file_path === document.file_path)) return withFields(document, { versions })
  const first = Math.min(...versions.map(({ version }) => Number(version) || 1))
  const numbered = versions
    .toSorted((a, b) => text(a.uploaded_at).localeCompare(text(b.uploaded_at)) || a.id.localeCompare(b.id))
    .map((version, index) => withFields(version, { version: first + index }))
  const { file_path, file_size, version } = numbered.at(-1) as DocumentVersion
  return { ...document, versions: numbered, file_path, file_size, version }
}

const readDocument = (stored: ProjectDocument): ProjectDocument => {
  const document = withFields(withShapes(stored, fields), {
    kind: stored.kind === 'link' ? 'link' : 'file',
    file_name: nameOf(stored.file_name),
    document_type: documentTypeOf(stored.document_type),
  })
  return document.kind === 'file' ? inOrder(document) : document
}

export const documents = projectSection('documents', {
  read: (stored) => mapList(withRowIds(mapRecords<ProjectDocument>(stored, (row) => row)), readDocument),
  refersTo: { folder_id: null },
  toldToMembers: ['file_name', 'notes'],
})

export const documentFolders = projectSection('documentFolders', {
  inTemplates: 'folders',
  read: (stored) =>
    mapRecords<DocumentFolder>(rowsOf(stored), (folder) => withFields(folder, { name: nameOf(folder.name) })),
})
