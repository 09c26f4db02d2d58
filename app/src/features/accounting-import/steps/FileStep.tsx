import { useImportBatches } from '@/core/accounting-import'
import { useTranslation } from '@/i18n'
import { FileUploader, Notice } from '@/shared/components'
import { SettingsCard } from '@/shared/components/SettingsCard'
import type { SevdeskImportModel } from '../useSevdeskImportModel'
import { BatchRow } from './BatchRow'
import { PapersCard } from './PapersCard'

/** Begins with a file, or takes an earlier import back. */
export function FileStep({ model }: { model: SevdeskImportModel }) {
  const { t } = useTranslation()
  const batches = useImportBatches()
  const faults = {
    empty: t('accountingImport.fault.empty', 'There are no rows in this file. Export it once more as CSV.'),
    unreadable: t(
      'accountingImport.fault.unreadable',
      'This file can’t be read. Export it once more as CSV.',
    ),
    tooLarge: t(
      'accountingImport.fault.tooLarge',
      'This file is larger than 25 MB. Export a shorter period.',
    ),
    notSaved: '',
  }
  return (
    <>
      <SettingsCard
        text={t(
          'accountingImport.intro',
          'Export your data there as CSV. Take contacts first, then invoices, then receipts: so invoices find their customers. The tables stay on this device.',
        )}
      >
        <FileUploader
          accept=".csv,text/csv"
          label={t('accountingImport.drop', 'Drop one CSV file here')}
          onFiles={([file]) => file && void model.take(file)}
        />
        {model.fault && <Notice tone="error">{faults[model.fault]}</Notice>}
      </SettingsCard>
      {batches.length > 0 && (
        <>
          <SettingsCard title={t('accountingImport.batches', 'Imported so far')}>
            {batches.map((batch) => (
              <BatchRow key={batch.id} batch={batch} />
            ))}
          </SettingsCard>
          <PapersCard />
        </>
      )}
    </>
  )
}
