/*
 * Lets people pick a format and makes one file of the invoices passed in. The choice of format and
 * drafts decides what `make` hands to the export functions; `save` runs that as a long task, gives
 * the finished blob to `exportFile` and closes the dialog only if both succeed. While ZIP or PDF
 * is being made, the work reports its share back into `done` and names invoices whose paper could
 * not be had. These are gathered during the run and told in a toast afterwards, when the dialog is
 * already going away.
 */
import { useState } from 'react'
import { hasPdf, isIssued } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, Notice, ProgressBar, Segmented } from '@/shared/components'
import { useInvoiceStatusName } from '@/shared/components/sales'
import { exportFile, exportTopic } from '@/shared/hooks/documents/exportFile'
import { useLongTask } from '@/shared/hooks/ui/useLongTask'
import { showToast } from '@/shared/services/showToast'
import { type ExportWork, exportCsv, exportOnePdf, exportZip } from './exportFiles'

/**
 * Doubles as the ending of the file name in `save`, so a new value must also be a valid file
 * ending.
 */
type Format = 'zip' | 'pdf' | 'csv'

/** Hands several invoices out in one file. */
export function ExportDialog({
  invoices: all,
  onClose,
}: {
  /**
   * May mix drafts and issued invoices; drafts stay out until the box is ticked, unless there is
   * nothing else.
   */
  invoices: readonly Invoice[]
  onClose: () => void
}) {
  const { t, tPlural, locale } = useTranslation()
  const statusName = useInvoiceStatusName()
  const [format, setFormat] = useState<Format>('zip')
  const [done, setDone] = useState(0)
  const issued = all.filter(isIssued)
  // With 5 invoices of which 3 are issued this gives 2, and the box for drafts appears. It stays
  // hidden when either kind is absent, as there is then nothing to choose.
  const drafts = all.length - issued.length
  // Whoever chose nothing but drafts wants them.
  const [withDrafts, setWithDrafts] = useState(!issued.length)
  const invoices = withDrafts ? all : issued
  // Counted over the invoices that will really be exported, so ticking the box for drafts can
  // change the notice.
  const withoutPaper = invoices.filter((invoice) => !hasPdf(invoice)).length
  const { isRunning, run, cancel } = useLongTask('invoices.ExportDialog')
  const title = t('invoices.export.fileTitle', 'Invoices')
  const about: Readonly<Record<Format, string>> = {
    zip: t(
      'invoices.export.zipText',
      'Each invoice as PDF and for software, with a table of all. For your tax adviser.',
    ),
    pdf: t('invoices.export.pdfText', 'A list of all, then one invoice after the other. For printing.'),
    csv: t('invoices.export.csvText', 'A table with numbers, dates and sums. For spreadsheets.'),
  }
  // CSV ignores `work`: its blob is there at once, with no progress, no cancelling on the way and
  // no missing papers. The other two make papers first and need all of it.
  const make = (work: ExportWork): Promise<Blob> | Blob => {
    if (format === 'csv') return exportCsv(invoices)
    if (format === 'zip') return exportZip(invoices, work)
    return exportOnePdf(invoices, { title, locale, statusOf: ({ status }) => statusName(status) }, work)
  }
  const save = async () => {
    // A second try would otherwise begin with the bar where the last one stopped.
    setDone(0)
    // New for each try, so an invoice that was missing in a failed run is not named twice.
    const missing: Invoice[] = []
    const file = await run(
      async (signal) =>
        make({ signal, onProgress: setDone, onMissing: (invoice) => void missing.push(invoice) }),
      t('invoices.export.failed', 'The file could not be made. Try again.'),
    )
    // Without a file, or when handing it out did not succeed, the dialog stays open with its
    // choices and nothing is said about missing papers.
    if (!file || !(await exportFile(file, `${title}.${format}`))) return
    if (missing.length) {
      showToast({
        type: 'warning',
        topic: exportTopic,
        persist: true,
        message: t(
          'invoices.export.missing',
          'Missing in the file, as only another device has their PDF: {numbers}',
          { numbers: missing.map(({ invoiceNumber }) => invoiceNumber).join(', ') },
        ),
      })
    }
    onClose()
  }
  const close = () => {
    // Closing the dialog itself cancels as well. The button below does so in two steps: during a
    // run it just cancels and leaves the dialog open, and otherwise it closes.
    cancel()
    onClose()
  }
  return (
    <Dialog
      isOpen
      title={t('invoices.export.title', 'Export')}
      summary={tPlural('invoices.export.count', invoices.length, {
        one: '{count} invoice',
        other: '{count} invoices',
      })}
      onClose={close}
      onSubmit={() => void save()}
      actions={
        <>
          <Button onClick={isRunning ? cancel : close}>{t('ui.cancel', 'Cancel')}</Button>
          <Button type="submit" variant="primary" busy={isRunning}>
            {t('invoices.export.title', 'Export')}
          </Button>
        </>
      }
    >
      <Segmented
        label={t('invoices.export.format', 'Format')}
        value={format}
        onChange={setFormat}
        segments={[
          { value: 'zip', label: 'ZIP' },
          { value: 'pdf', label: 'PDF' },
          { value: 'csv', label: 'CSV' },
        ]}
      />
      <p className="secondary">{about[format]}</p>
      {withoutPaper > 0 && format !== 'csv' && (
        <Notice tone="warning">
          {tPlural('invoices.export.withoutPaper', withoutPaper, {
            one: '{count} imported invoice came without a PDF and stands in the list alone. Hand its original file over as well.',
            other:
              '{count} imported invoices came without a PDF and stand in the list alone. Hand their original files over as well.',
          })}
        </Notice>
      )}
      {drafts > 0 && issued.length > 0 && (
        <Checkbox checked={withDrafts} disabled={isRunning} onChange={setWithDrafts}>
          {tPlural('invoices.export.withDrafts', drafts, {
            one: 'With {count} draft, which is no invoice yet',
            other: 'With {count} drafts, which are no invoices yet',
          })}
        </Checkbox>
      )}
      {isRunning && format !== 'csv' && (
        <ProgressBar value={done} label={t('invoices.export.progress', 'How far the file has come')} />
      )}
    </Dialog>
  )
}
