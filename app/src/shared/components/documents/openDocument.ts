import { documentHref } from '@/data/documents'
import { loadFromLocalStorage } from '@/data/documents/services/documentFiles'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { setPendingFile } from '@/shared/services/pendingFile'
import { openFile } from '@/shared/utils/io/openFile'
import { saveFile } from '@/shared/utils/io/saveFile'
import { sayMissingFile } from './sayMissingFile'

/** What is stored of a document, or of one of its versions. */
type Stored = Pick<ProjectDocument, 'file_name' | 'file_path'> & Partial<ProjectDocument>

/** From this device, or else from the cloud; null where it is in neither. */
export const loadDocument = (projectId: string, { file_path = '' }: Stored) =>
  loadFromLocalStorage(file_path, projectId)

const fileOf = async (projectId: string, stored: Stored) => {
  const file = await loadDocument(projectId, stored)
  if (!file) sayMissingFile(stored.file_name)
  return file
}

/** The name with the ending of the stored file: people rename documents. */
export function fileNameOf({
  file_name,
  file_path = '',
}: Pick<ProjectDocument, 'file_path' | 'file_name'>): string {
  const ending = `.${file_path.split('.').at(-1)}`
  return file_name.toLowerCase().endsWith(ending) ? file_name : file_name + ending
}

export async function downloadDocument(projectId: string, document: Stored): Promise<void> {
  const file = await fileOf(projectId, document)
  if (file) await saveFile(file, fileNameOf(document))
}

/** Hands a document to the PDF tools, of which the person chooses one. Answers whether it is on this device. */
export async function handToPdfTools(projectId: string, document: Stored): Promise<boolean> {
  const file = await fileOf(projectId, document)
  if (!file) return false
  const name = fileNameOf(document)
  setPendingFile(new File([file], name, { type: 'application/pdf' }), '', name)
  return true
}

export async function openDocument(projectId: string, document: ProjectDocument): Promise<void> {
  if (document.kind === 'link') {
    const href = documentHref(document.url)
    if (href) window.open(href, '_blank', 'noopener,noreferrer')
    return
  }
  const file = await fileOf(projectId, document)
  if (file) await openFile(file, fileNameOf(document))
}
