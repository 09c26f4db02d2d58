/*
 * Fetches the file and the PDF library side by side, opens the document and shows its pages, with
 * a spinner until then. A failure is reported and leaves nothing in its place.
 */
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useState } from 'react'
import { PdfPages } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { reportWarn } from '@/shared/services/logger'
import { pdfLoader } from '@/shared/services/pdfLoader'

/** The PDF itself. Where it can't be shown, the link to it remains. */
export default function QuotePaper({ url }: { url: string }) {
  const [paper, setPaper] = useState<PDFDocumentProxy | 'failed' | null>(null)
  useEffect(() => {
    let opened: PDFDocumentProxy | undefined
    let isGone = false
    const open = async () => {
      const [file, pdfjs] = await Promise.all([
        fetch(url).then((answer) => answer.arrayBuffer()),
        pdfLoader(),
      ])
      opened = await pdfjs.getDocument({ data: file }).promise
      // The cleanup may run before the document is open and then has nothing to destroy, so a late
      // one is released here.
      if (isGone) void opened.destroy()
      else setPaper(opened)
    }
    open().catch((error: unknown) => {
      if (isGone) return
      reportWarn({ message: 'The PDF of a quote could not be shown', error, source: 'QuotePaper' })
      setPaper('failed')
    })
    return () => {
      isGone = true
      void opened?.destroy()
    }
  }, [url])
  if (paper === 'failed') return null
  return <div className="paper">{paper ? <PdfPages pdfDocument={paper} /> : <Spinner />}</div>
}
