/*
 * Makes the PDF of a project, opens it with pdf.js and keeps the document until it is replaced,
 * closed or the component leaves. Opening first resets everything, then generates the blob, loads
 * it and stores the document both in state, for rendering, and in a ref, for freeing. Each run has
 * its own abort signal. A run that was aborted changes no state afterwards, because a newer run
 * may own it by then.
 */
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useCallback, useEffect, useRef, useState } from 'react'
import { generatePdfBlob, type PdfExportOptions } from '@/data/pdf'
import type { Translate } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { pdfLoader } from '@/shared/services/pdfLoader'
import type { Project } from '@/types'

export interface PdfPreview {
  showPreview: boolean
  openPreview: () => Promise<void>
  closePreview: () => void
  isGenerating: boolean
  error: string | null
  pdfDocument: PDFDocumentProxy | null
  numPages: number
}

const noOptions: PdfExportOptions = {}

/** The gear list as it will be exported, opened for showing on the screen. */
export function usePdfPreview(
  project: Project,
  locale: string,
  translate: Translate,
  theme: unknown,
  options: PdfExportOptions = noOptions,
): PdfPreview {
  const [showPreview, setShowPreview] = useState(false)
  const [isGenerating, setIsGenerating] = useState(false)
  const [error, setError] = useState<string | null>(null)
  const [pdfDocument, setPdfDocument] = useState<PDFDocumentProxy | null>(null)
  // The same document as in state, but readable in `release` without making that callback change
  // with each document.
  const held = useRef<PDFDocumentProxy | null>(null)
  const running = useRef<AbortController | null>(null)
  // Read when the preview opens, so a caller may pass a new options object on each render without
  // getting a new `openPreview`.
  const latestOptions = useRef(options)
  useEffect(() => {
    latestOptions.current = options
  })

  /** Ends what is under way, and frees what was shown. */
  const release = useCallback(() => {
    running.current?.abort()
    void held.current?.destroy()
    held.current = null
  }, [])
  // `release` never changes, so this cleanup runs when the component leaves and not between
  // renders.
  useEffect(() => release, [release])

  const reset = useCallback(
    (isOpen: boolean) => {
      // Comes before the new state: the old run has to be aborted first, or its late result could
      // overwrite what is set here.
      release()
      setShowPreview(isOpen)
      setIsGenerating(isOpen)
      setError(null)
      setPdfDocument(null)
    },
    [release],
  )

  const openPreview = useCallback(async () => {
    reset(true)
    const controller = new AbortController()
    const { signal } = controller
    running.current = controller
    try {
      const blob = await generatePdfBlob(project, locale, translate, theme, {
        ...latestOptions.current,
        signal,
      })
      const [data, pdfjs] = await Promise.all([blob.arrayBuffer(), pdfLoader()])
      const opened = await pdfjs.getDocument({ data }).promise
      // Closed while pdf.js was loading: `held` did not have this document yet, so `release` could
      // not free it and it must be destroyed here.
      if (signal.aborted) return void opened.destroy()
      held.current = opened
      setPdfDocument(opened)
    } catch (failure) {
      // An abort usually surfaces as a failure. It is no error to show, and `isGenerating` may
      // already belong to the next run.
      if (signal.aborted) return
      reportError({ message: 'Failed to generate PDF preview', error: failure, source: 'usePdfPreview' })
      // `||` also replaces an empty message, which would otherwise look like no error.
      setError((failure as Error | undefined)?.message || 'Failed to generate preview')
    }
    // Reached after success and after a real failure, but not after an abort.
    setIsGenerating(false)
  }, [project, locale, translate, theme, reset])

  const closePreview = useCallback(() => reset(false), [reset])

  return {
    showPreview,
    openPreview,
    closePreview,
    isGenerating,
    error,
    pdfDocument,
    numPages: pdfDocument?.numPages ?? 0,
  }
}
