import type { DocumentKind, PdfDocuments } from '@/data/pdf'
import { useTranslation } from '@/i18n'
import { usePaperPreview } from '@/shared/hooks/documents/usePaperPreview'
import { PdfPages } from './PdfPages'
import { Spinner } from './Spinner'
import './PaperPreview.css'

interface PaperPreviewProps<Kind extends DocumentKind> {
  kind: Kind
  /** The paper is made anew whenever this is another object. */
  content: unknown
  /** Language of the paper. */
  locale: string
  /** Collects what the paper says; null where there is nothing to print. */
  collect: () => Promise<PdfDocuments[Kind] | null>
}

/** A paper as it will be printed, beside the form that fills it. */
export function PaperPreview<Kind extends DocumentKind>({
  kind,
  content,
  locale,
  collect,
}: PaperPreviewProps<Kind>) {
  const { t } = useTranslation()
  const { pdfDocument, hasFailed } = usePaperPreview(kind, content, locale, collect)
  return (
    <div className="ui-paper-preview">
      {hasFailed && (
        <p className="muted">
          {t('ui.pdf.previewFailed', 'The preview was not made. Exporting may still work.')}
        </p>
      )}
      {pdfDocument ? <PdfPages pdfDocument={pdfDocument} /> : !hasFailed && <Spinner />}
    </div>
  )
}
