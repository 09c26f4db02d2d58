import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { type DocumentKind, makeDocument, type PdfDocuments } from '@/data/pdf'
import { reportError } from '@/shared/services/logger'
import { pdfLoader } from '@/shared/services/pdfLoader'

/** Long enough to finish a word, short enough to be there at the next glance. */
const pause = 700

/**
 * The paper as it would be printed now, made anew whenever its content changes. While a new one is made the last one
 * stays. `collect` answers null where there is nothing to print.
 */
export function usePaperPreview<Kind extends DocumentKind>(
  kind: Kind,
  content: unknown,
  locale: string,
  collect: () => Promise<PdfDocuments[Kind] | null>,
) {
  const [pdfDocument, setPdfDocument] = useState<PDFDocumentProxy | null>(null)
  const [hasFailed, setHasFailed] = useState(false)
  const hasBegun = useRef(false)

  const make = useEffectEvent(async (signal: AbortSignal) => {
    try {
      const data = await collect()
      if (signal.aborted || !data) return
      const blob = await makeDocument(kind, locale, data, { signal })
      const [bytes, pdfjs] = await Promise.all([blob.arrayBuffer(), pdfLoader()])
      const opened = await pdfjs.getDocument({ data: bytes }).promise
      if (signal.aborted) return void opened.destroy()
      setHasFailed(false)
      setPdfDocument((last) => {
        // Pages of the last document are still on the screen until the new ones are painted.
        if (last) setTimeout(() => void last.destroy(), 2000)
        return opened
      })
    } catch (error) {
      if (signal.aborted) return
      reportError({ message: `Failed to preview the document ${kind}`, error, source: 'usePaperPreview' })
      setHasFailed(true)
    }
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: made anew whenever its content changes
  useEffect(() => {
    const controller = new AbortController()
    // The first one is made at once, and not again with each letter of somebody who types before it is there.
    const begin = () => {
      hasBegun.current = true
      void make(controller.signal)
    }
    const timer = setTimeout(begin, hasBegun.current ? pause : 0)
    return () => {
      clearTimeout(timer)
      controller.abort()
    }
  }, [content, locale])

  return { pdfDocument, hasFailed }
}
