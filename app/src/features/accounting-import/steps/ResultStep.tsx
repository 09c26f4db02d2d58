import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { SettingsCard } from '@/shared/components/SettingsCard'
import type { SevdeskImportModel } from '../useSevdeskImportModel'
import { BatchRow } from './BatchRow'
import { PapersCard } from './PapersCard'
import { Warnings } from './Warnings'
import './StepButtons.css'

/** What has come, and what is left to do with it. */
export function ResultStep({ model }: { model: SevdeskImportModel }) {
  const { t, tPlural } = useTranslation()
  const { batch, plan, given } = model
  if (!batch || !plan) return null
  return (
    <>
      <SettingsCard title={t('accountingImport.result', 'Imported')}>
        <Notice tone="success">
          {tPlural('accountingImport.done', batch.created + plan.additions.size, {
            one: '{count} record imported',
            other: '{count} records imported',
          })}
        </Notice>
        {batch.created > 0 && <BatchRow batch={batch} onGone={model.restart} />}
        <Warnings warnings={plan.warnings} />
        <div className="line import-buttons">
          <Button variant="primary" onClick={model.restart}>
            {t('accountingImport.another', 'Import another file')}
          </Button>
        </div>
      </SettingsCard>
      {(given?.file === 'invoices' || given?.file === 'expenses') && <PapersCard />}
    </>
  )
}
