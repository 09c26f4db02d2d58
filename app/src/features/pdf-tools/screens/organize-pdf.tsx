/*
 * Lets pages be reordered, turned or left out and sends the outcome to the worker as a written
 * page order. The sortable grid gets null as long as nothing was changed and reports the full
 * arrangement after that. Processing is disabled both for null and for an empty arrangement, so a
 * file can't lose all its pages. Choosing another file goes back to null, because an arrangement
 * fits just the document it was made for.
 */
import { useState } from 'react'
import { type PdfTool, WorkerPdfProcessor, writePageOrder } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { type PlacedPage, SortablePages } from '@/shared/components/SortablePages'
import { GenericPdfTool } from '../shell/GenericPdfTool'
import { useResultName } from '../shell/useResultName'

/** Pages to drag, turn and drop. */
export default function OrganizePdfTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  /** Null until somebody changes something. */
  const [changed, setChanged] = useState<readonly PlacedPage[] | null>(null)
  const { nameFor, renderField } = useResultName(tool)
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
        order: changed && writePageOrder(changed),
      })}
      renderPages={(pdfDocument) => (
        <SortablePages pdfDocument={pdfDocument} pages={changed} onChange={setChanged} />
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
