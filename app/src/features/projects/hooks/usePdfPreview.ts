import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useCallback, useEffect, useRef, useState } from 'react'
import { generatePdfBlob, type PdfExportOptions, pdfLoader } from '@/data/pdf'
import type { Translate } from '@/i18n'
import { reportError } from '@/shared/services/logger'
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
  const held = useRef<PDFDocumentProxy | null>(null)
  const isGone = useRef(false)
  const latestOptions = useRef(options)
  useEffect(() => {
    latestOptions.current = options
  })

  const hold = useCallback((next: PDFDocumentProxy | null) => {
    void held.current?.destroy()
    held.current = next
    setPdfDocument(next)
  }, [])

  useEffect(() => {
    isGone.current = false
    return () => {
      isGone.current = true
      void held.current?.destroy()
      held.current = null
    }
  }, [])

  const openPreview = useCallback(async () => {
    setShowPreview(true)
    setIsGenerating(true)
    setError(null)
    hold(null)
    try {
      const blob = await generatePdfBlob(project, locale, translate, theme, latestOptions.current)
      const [data, pdfjs] = await Promise.all([blob.arrayBuffer(), pdfLoader()])
      const opened = await pdfjs.getDocument({ data }).promise
      if (isGone.current) await opened.destroy()
      else hold(opened)
    } catch (failure) {
      reportError({ message: 'Failed to generate PDF preview', error: failure, source: 'usePdfPreview' })
      setError((failure as Error | undefined)?.message || 'Failed to generate preview')
    } finally {
      setIsGenerating(false)
    }
  }, [project, locale, translate, theme, hold])

  const closePreview = useCallback(() => {
    setShowPreview(false)
    setError(null)
    hold(null)
  }, [hold])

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
