import { createPdfToolError, type PdfToolError } from './toolOutput'

/** Why a file can't be read as a PDF, where it is none at all: repairing or fetching it again would not help. */
export async function findFault(file: File): Promise<PdfToolError | null> {
  if (!file.size) return createPdfToolError('FILE_EMPTY', 'The file is empty', { file: file.name })
  const { findFileKind } = await import('./convert/fileKind')
  const kind = findFileKind(new Uint8Array(await file.arrayBuffer()))
  if (kind === 'pdf') return null
  return createPdfToolError('OTHER_KIND', `The file is of another kind: ${kind}`, { file: file.name, kind })
}
