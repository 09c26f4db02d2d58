import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useState } from 'react'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { reportWarn } from '@/shared/services/logger'
import { pdfLoader } from '@/shared/services/pdfLoader'
import { loadDocument } from './openDocument'

export type ShownDocument =
  | { state: 'loading' }
  /** Neither here nor in the cloud. */
  | { state: 'away' }
  | { state: 'picture'; url: string }
  | { state: 'pdf'; pdfDocument: PDFDocumentProxy }
  /** Such as a PDF with a password. */
  | { state: 'unreadable' }

async function open(projectId: string, document: ProjectDocument): Promise<ShownDocument> {
  const file = await loadDocument(projectId, document)
  if (!file) return { state: 'away' }
  if (document.file_type !== 'application/pdf') return { state: 'picture', url: URL.createObjectURL(file) }
  const [data, { getDocument }] = await Promise.all([file.arrayBuffer(), pdfLoader()])
  return { state: 'pdf', pdfDocument: await getDocument({ data }).promise }
}

function close(shown: ShownDocument): void {
  if (shown.state === 'picture') URL.revokeObjectURL(shown.url)
  if (shown.state === 'pdf') void shown.pdfDocument.destroy()
}

/** The file of a document as a page can show it. */
export function useDocumentFile(projectId: string, document: ProjectDocument): ShownDocument {
  const [shown, setShown] = useState<ShownDocument>({ state: 'loading' })
  const { id, file_path } = document
  // biome-ignore lint/correctness/useExhaustiveDependencies: read again only where it is another file
  useEffect(() => {
    let isGone = false
    let last: ShownDocument = { state: 'loading' }
    void open(projectId, document)
      .catch((error: unknown): ShownDocument => {
        reportWarn({ message: 'A document can’t be shown', error, source: 'useDocumentFile' })
        return { state: 'unreadable' }
      })
      .then((opened) => {
        if (isGone) return close(opened)
        last = opened
        setShown(opened)
      })
    return () => {
      isGone = true
      setShown({ state: 'loading' })
      close(last)
    }
  }, [projectId, id, file_path])
  return shown
}
