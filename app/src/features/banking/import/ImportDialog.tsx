import { useEffect, useRef, useState } from 'react'
import { knownColumns, rememberColumns } from '@/core/banking'
import { type ColumnMapping, type CsvTable, withDateOrder } from '@/data/banking'
import { useTranslation } from '@/i18n'
import { Button, Dialog, FileUploader, Notice } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { ColumnsStep } from './ColumnsStep'
import { PreviewStep } from './PreviewStep'
import { largestCsv, largestXml, type ReadFile, readStatementFiles } from './readStatement'

interface ImportDialogProps {
  /** Statements that somebody dropped on the page. */
  files: readonly File[]
  /** While the ledger is written. */
  onBusy: (isBusy: boolean) => void
  onClose: () => void
}

/** Takes in a bank statement: a CSV file of any bank, or camt.053. */
export function ImportDialog({ files: given, onBusy, onClose }: ImportDialogProps) {
  const { t } = useTranslation()
  const [read, setRead] = useState<ReadFile | null>(null)
  const [isReading, setIsReading] = useState(false)
  const running = useRef(new AbortController())
  useEffect(() => () => running.current.abort(), [])

  const follow = async (reading: (signal: AbortSignal) => Promise<ReadFile>) => {
    running.current.abort()
    running.current = new AbortController()
    const { signal } = running.current
    setIsReading(true)
    try {
      const answer = await reading(signal)
      if (!signal.aborted) setRead(answer)
    } catch {
      // Another file took its place, or it can't be read at all.
      if (!signal.aborted) setRead({ kind: 'refused', reason: 'empty' })
    } finally {
      if (!signal.aborted) setIsReading(false)
    }
  }
  const taken = useRef(given)
  const take = (files: readonly File[]) => {
    taken.current = files
    void follow((signal) => readStatementFiles(files, knownColumns, signal))
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the file with which it opened
  useEffect(() => {
    if (given.length) take(given)
  }, [given])
  const takeColumns = (table: CsvTable, mapping: ColumnMapping) => {
    rememberColumns(table.columns, withDateOrder(table, mapping))
    take(taken.current)
  }
  if (read?.kind === 'columns' && !isReading) {
    return (
      <ColumnsStep
        table={read.table}
        known={read.known}
        onDone={(mapping) => takeColumns(read.table, mapping)}
        onClose={onClose}
      />
    )
  }
  if (read?.kind === 'statements' && !isReading) {
    const { asked } = read
    const change = asked && (
      <p className="line">
        <Button size="sm" onClick={() => setRead({ kind: 'columns', ...asked })}>
          {t('banking.columns.change', 'Change columns')}
        </Button>
      </p>
    )
    return <PreviewStep read={read} notice={change} onBusy={onBusy} onClose={onClose} />
  }
  const reasons = {
    tooLarge: t('banking.import.tooLarge', 'This file is too large. Export a shorter period.'),
    notXml: t('banking.import.notXml', 'This file is damaged or ends too early. Export it once more.'),
    notCamt: t(
      'banking.import.notCamt',
      'This XML file is no camt.053 statement. Choose that format at your bank.',
    ),
    empty: t('banking.import.empty', 'There are no payments in this file. Choose the list of transactions.'),
  }
  return (
    <Dialog
      isOpen
      title={t('banking.import.title', 'Import bank statement')}
      onClose={onClose}
      actions={<Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>}
    >
      {isReading ? (
        <p className="line p-4">
          <Spinner /> {t('banking.import.reading', 'Reading the statement …')}
        </p>
      ) : (
        <>
          {read?.kind === 'refused' && (
            <Notice tone="error" title={read.file}>
              {reasons[read.reason]}
            </Notice>
          )}
          <FileUploader
            multiple
            accept=".csv,.txt,.xml,.zip,text/csv,text/xml,application/xml,application/zip"
            label={t('banking.import.drop', 'Drop the file from your online banking here')}
            hint={t(
              'banking.import.hint',
              'CSV up to {csv} MB, camt.053 up to {xml} MB. Several at once or as a ZIP, too. They stay on this device.',
              {
                csv: largestCsv,
                xml: largestXml,
              },
            )}
            onFiles={take}
          />
        </>
      )}
    </Dialog>
  )
}
