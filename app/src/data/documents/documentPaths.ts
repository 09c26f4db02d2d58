import { storageNames } from '@/shared/services/storageNames'
import type { ProjectDocument } from '../records/project-sections/documents'

const start = '{OPFS}:'
const root = storageNames.folders.documents

export const documentFolderOf = (projectId: string): string => `${root}/${projectId}`

export const documentReference = (projectId: string, fileName: string): string =>
  `${start}${documentFolderOf(projectId)}/${fileName}`

/**
 * The private file that a record names. The record may come from a colleague: it reaches nothing but the documents of
 * its own project.
 */
export function ownDocumentPath(reference: unknown, projectId: string): string | null {
  if (typeof reference !== 'string' || !reference.startsWith(start)) return null
  const path = reference.slice(start.length)
  const [folder, project, file, ...rest] = path.split('/')
  const isOwn = folder === root && project === projectId && Boolean(file) && !rest.length
  return isOwn && !/^\.|\\/.test(file ?? '') ? path : null
}

/** The documents as files of another project. */
export function documentsOfCopy(
  documents: readonly ProjectDocument[],
  from: string,
  to: string,
): ProjectDocument[] {
  const moved = (reference: string) => {
    const path = ownDocumentPath(reference, from)
    return path ? documentReference(to, path.split('/')[2] as string) : reference
  }
  return documents.map((document) =>
    document.file_path
      ? {
          ...document,
          file_path: moved(document.file_path),
          // The copy in the cloud belongs to the other project. Without a name the next start makes one for this one.
          cloud_path: '',
          uploaded_by: '',
          pendingClientToken: undefined,
          versions: document.versions?.map((version) => ({
            ...version,
            file_path: moved(version.file_path),
            uploaded_by: '',
          })),
        }
      : document,
  )
}

/** The files of a document, each once. */
export const filesOf = ({ file_path, versions = [] }: ProjectDocument): string[] => [
  ...new Set([file_path, ...versions.map((version) => version.file_path)].flatMap((path) => path || [])),
]
