import { useState } from 'react'
import { aiIntegration, readPaperText } from '@/core/ai'
import type { AiImportRow } from '@/data/ai'
import { useTranslation } from '@/i18n'
import { Dialog, FileUploader, ProgressBar } from '@/shared/components'
import { ReadWithAi } from '@/shared/components/ai/ReadWithAi'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { ReviewReadInvoices } from './ReviewReadInvoices'

/** One paper as an assistant would hand it over. What can't be read is shown as that. */
async function readInvoice(file: File, signal: AbortSignal): Promise<AiImportRow> {
  const text = await readPaperText(file)
  const fields = text ? await aiIntegration.extractInvoice({ text, signal }) : null
  return {
    id: generateId(),
    kind: 'invoice_header',
    payload: { fields },
    projectId: null,
    sourceName: file.name,
    submittedAt: nowIso(),
  }
}

/** Own invoices of earlier years, as PDFs: the person's AI reads their heads, and the person checks them. */
export function AiInvoicesDialog({ onClose }: { onClose: () => void }) {
  const { t, tPlural } = useTranslation()
  const [files, setFiles] = useState<readonly File[]>([])
  const [done, setDone] = useState(0)
  const [read, setRead] = useState<ReadonlyMap<AiImportRow, File> | null>(null)
  const readAll = async (signal: AbortSignal) => {
    const rows = new Map<AiImportRow, File>()
    for (const file of files) {
      const row = await readInvoice(file, signal)
      if (signal.aborted) return setDone(0)
      rows.set(row, file)
      setDone(rows.size)
    }
    setRead(rows)
  }
  if (read) {
    return (
      <ReviewReadInvoices
        rows={[...read.keys()]}
        files={new Map([...read].map(([{ id }, file]) => [id, file]))}
        text={t('invoices.bulkImport.compare', 'Compare it with the papers: an AI misreads.')}
        onClose={onClose}
      />
    )
  }
  return (
    <Dialog
      isOpen
      title={t('invoices.bulkImport.cta', 'Bulk import (AI)')}
      description={t(
        'invoices.bulkImport.text',
        'For invoices that you wrote elsewhere. Your AI reads number, date, customer and total of each.',
      )}
      onClose={onClose}
    >
      <FileUploader
        multiple
        accept=".pdf,application/pdf"
        label={t('invoices.bulkImport.drop', 'Drop PDF files here')}
        onFiles={(chosen) => setFiles((before) => [...before, ...chosen])}
      />
      {files.length > 0 && (
        <p role="status">
          {tPlural('invoices.bulkImport.files', files.length, { one: '{count} PDF', other: '{count} PDFs' })}
        </p>
      )}
      {done > 0 && (
        <ProgressBar
          value={done / files.length}
          label={t('invoices.bulkImport.progress', 'How many are read')}
        />
      )}
      <ReadWithAi disabled={!files.length} read={readAll} />
    </Dialog>
  )
}
