import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useState } from 'react'
import { type PdfTool, WorkerPdfProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { type PlacedPage, SortablePages } from '../organize/SortablePages'
import { GenericPdfTool } from '../shell/GenericPdfTool'
import { useResultName } from '../shell/useResultName'

/** Pages to drag, turn and drop. */
export default function OrganizePdfTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  /** Empty until somebody changes something. */
  const [changed, setChanged] = useState<readonly PlacedPage[] | null>(null)
  const { nameFor, renderField } = useResultName(tool)
  const pagesOf = (pdfDocument: PDFDocumentProxy) =>
    changed ??
    Array.from({ length: pdfDocument.numPages }, (_, index) => ({
      id: `${index + 1}`,
      page: index + 1,
      turn: 0,
    }))
  return (
    <GenericPdfTool
      slug={tool.slug}
      title={tool.name(t)}
      accept={tool.accept}
      processLabel={tool.action(t, 1)}
      createProcessor={() => new WorkerPdfProcessor(tool)}
      onFileSelect={() => setChanged(null)}
      isProcessDisabled={() => !changed?.length}
      options={(file) => ({
        name: nameFor(file),
        order: changed?.map(({ page, turn }) => `${page}+${turn}`).join(','),
      })}
      renderPages={(pdfDocument) => (
        <SortablePages pdfDocument={pdfDocument} pages={pagesOf(pdfDocument)} onChange={setChanged} />
      )}
    >
      {(file) => (
        <>
          {renderField(file)}
          <p className="secondary">
            {t('pdfTools.organize-pdf.hint', 'Drag pages to their place. Each can be turned or left out.')}
          </p>
        </>
      )}
    </GenericPdfTool>
  )
}
