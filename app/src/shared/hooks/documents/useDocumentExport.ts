import { useEffect, useRef, useState } from 'react'
import { useSingle } from '@/core/records'
import { type DocumentKind, exportDocument, type PdfDocuments } from '@/data/pdf'
import { preferences } from '@/data/records/preferences'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { sayExported } from './exportFile'

interface Wishes {
  /** Language of the paper; without it, the screen's. */
  language?: string
  /** What people read when the export fails. */
  failed?: string
  /** What people read once they have the file, in place of the usual words. */
  done?: string
  /** Prints the paper in the colour that its sender chose for reports. */
  isBranded?: boolean
}

/** Remembers a PDF that was made. This loads on its own, and must not keep anybody from their paper. */
export const notePdf = (event: {
  projectId?: string
  projectName: string
  success: boolean
  error?: string
}) =>
  void import('@/data/notifications/factories').then(({ notifyExportResult }) =>
    notifyExportResult({ ...event, exportType: 'pdf' }),
  )

/**
 * Hands over any document as a PDF, one at a time, with its progress from 0 to 1 and a way to end it. Leaving the
 * screen ends it too. The paper speaks the screen's language unless another is given. Answers whether it was made.
 */
export function useDocumentExport() {
  const { t, locale } = useTranslation()
  const { branding } = useSingle(preferences)
  const [progress, setProgress] = useState<number | null>(null)
  const running = useRef<AbortController>(null)
  const cancel = () => running.current?.abort()
  useEffect(() => () => running.current?.abort(), [])

  const exportPdf = async <Kind extends DocumentKind>(
    kind: Kind,
    data: PdfDocuments[Kind],
    fileName: string,
    {
      language = locale,
      failed = t('common.pdf.failed', 'The PDF was not made. Try again.'),
      done,
      isBranded,
    }: Wishes = {},
  ): Promise<boolean> => {
    const controller = new AbortController()
    running.current = controller
    setProgress(0)
    try {
      const { signal } = controller
      const result = await exportDocument(kind, language, data, fileName, {
        signal,
        onProgress: setProgress,
        ...(isBranded && { accentColor: branding?.accentColor }),
      })
      if (result === 'download') notePdf({ projectName: fileName, success: true })
      if (result === 'download') sayExported(done)
      if (result === 'print') {
        showToast({
          type: 'info',
          message: t(
            'common.pdf.printed',
            'This device could not make the PDF. A plain page was sent to the printer.',
          ),
        })
      }
      return result === 'download' || result === 'print'
    } catch {
      // The service has logged the failure.
      showToast({ type: 'error', message: failed, code: 'PDF_GENERATION_FAILED' })
      notePdf({ projectName: fileName, success: false, error: failed })
      return false
    } finally {
      setProgress(null)
    }
  }
  return { progress, exportPdf, cancel }
}
