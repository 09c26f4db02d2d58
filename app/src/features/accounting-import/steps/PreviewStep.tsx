import { useTranslation } from '@/i18n'
import { Notice, ProgressBar, Skeleton } from '@/shared/components'
import { Facts } from '@/shared/components/Facts'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { formatSum } from '@/shared/utils/readAmount'
import type { SevdeskImportModel } from '../useSevdeskImportModel'
import { StepButtons } from './StepButtons'
import { Warnings } from './Warnings'

/** What an import would bring, before it does. */
export function PreviewStep({ model }: { model: SevdeskImportModel }) {
  const { t, tPlural, locale } = useTranslation()
  const { plan, progress, fault } = model
  if (!plan) return <Skeleton height={200} />
  const { records, duplicates, additions, totals, warnings } = plan
  const count = records.length + additions.size
  const isSaving = progress !== null
  return (
    <SettingsCard title={t('accountingImport.preview', 'Preview')}>
      <Facts>
        <li>
          <span>{t('accountingImport.fresh', 'New')}</span>
          <b>{records.length.toLocaleString(locale)}</b>
        </li>
        <li>
          <span>{t('accountingImport.known', 'Here already')}</span>
          <b>{duplicates.toLocaleString(locale)}</b>
        </li>
        {additions.size > 0 && (
          <li>
            <span>{t('accountingImport.completed', 'Known contacts that get more details')}</span>
            <b>{additions.size.toLocaleString(locale)}</b>
          </li>
        )}
        {[...totals].map(([year, total]) => (
          <li key={year}>
            <span>{t('accountingImport.grossOf', 'Gross total {year}', { year })}</span>
            <b>{formatSum(total, locale)} €</b>
          </li>
        ))}
      </Facts>
      {totals.size > 0 && (
        <p className="muted">
          {t('accountingImport.compare', 'Compare the totals with those in sevDesk: they agree to the cent.')}
        </p>
      )}
      <Warnings warnings={warnings} />
      {fault === 'notSaved' && (
        <Notice tone="error">
          {t(
            'accountingImport.fault.notSaved',
            'The import stopped. Start it once more: it goes on where it was.',
          )}
        </Notice>
      )}
      {isSaving && <ProgressBar value={progress} label={t('accountingImport.saving', 'Importing …')} />}
      <StepButtons
        onBack={model.back}
        action={tPlural('accountingImport.action', count, {
          one: 'Import {count} record',
          other: 'Import {count} records',
        })}
        isBusy={isSaving}
        disabledReason={
          count ? undefined : t('accountingImport.nothingNew', 'Everything in it is here already.')
        }
        onNext={() => void model.save()}
      />
    </SettingsCard>
  )
}
