import { useTranslation } from '@/i18n'
import { InlineErrorMessage, PdfPages } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import type { PdfPreview as Preview } from './usePdfPreview'
import './PdfPreview.css'

/** The pages as they will be printed. */
export function PdfPreview({ preview }: { preview: Preview }) {
  const { t } = useTranslation()
  return (
    <div className="export-preview" aria-busy={preview.isGenerating}>
      {preview.isGenerating && <Spinner />}
      {preview.error && (
        <InlineErrorMessage
          message={t('workspace.export.noPreview', 'The preview was not made. Exporting may still work.')}
        />
      )}
      {preview.pdfDocument && <PdfPages pdfDocument={preview.pdfDocument} />}
    </div>
  )
}
