import type { PDFDocumentLoadingTask, PDFDocumentProxy, PDFWorker } from 'pdfjs-dist'
import { useEffect, useState } from 'react'
import { findFault, type PdfToolError } from '@/data/pdf-tools'
import { pdfLoader } from '@/shared/services/pdfLoader'

/** "locked": it asks for a password. */
export type OpenedPdf =
  | { state: 'loading' | 'locked'; pdfDocument: null }
  /** `fault`: what is wrong, where it is no damaged PDF. */
  | { state: 'broken'; fault: PdfToolError | null; pdfDocument: null }
  | { state: 'ready'; pdfDocument: PDFDocumentProxy }

const waiting = { state: 'loading', pdfDocument: null } as const

/** Each document would start a worker of its own; somebody may merge a hundred. */
let reader: PDFWorker | undefined

/** Reads only those pieces of the file that the shown pages need, so its size doesn't matter. */
async function openFile(file: Blob): Promise<PDFDocumentLoadingTask> {
  const pdfjs = await pdfLoader()
  reader ??= new pdfjs.PDFWorker()
  const pieces = new pdfjs.PDFDataRangeTransport(file.size, null)
  pieces.requestDataRange = (begin, end) => {
    void file
      .slice(begin, end)
      .arrayBuffer()
      .then(
        (piece) => pieces.onDataRange(begin, new Uint8Array(piece)),
        () => pieces.abort(), // The file was moved or deleted since it was chosen: the tool says so when it runs.
      )
  }
  return pdfjs.getDocument({ range: pieces, worker: reader, disableAutoFetch: true, disableStream: true })
}

/** A PDF as the screen shows it; the tools read the file themselves. */
export function useOpenedPdf(file: Blob | null): OpenedPdf {
  const [opened, setOpened] = useState<{ file: Blob | null; pdf: OpenedPdf }>({ file: null, pdf: waiting })
  useEffect(() => {
    if (!file) return
    let isGone = false
    let task: PDFDocumentLoadingTask | undefined
    const show = (pdf: OpenedPdf) => !isGone && setOpened({ file, pdf })
    openFile(file)
      .then((loading) => {
        task = loading
        if (isGone) void loading.destroy()
        return loading.promise
      })
      .then(
        (pdfDocument) => show({ state: 'ready', pdfDocument }),
        async (error: Error) => {
          if (error.name === 'PasswordException') return show({ state: 'locked', pdfDocument: null })
          const fault = file instanceof File ? await findFault(file).catch(() => null) : null
          show({ state: 'broken', fault, pdfDocument: null })
        },
      )
    return () => {
      isGone = true
      void task?.destroy()
    }
  }, [file])
  return opened.file === file ? opened.pdf : waiting
}
