import {
  patchProfile,
  useCompanies,
  useCompanyScope,
  useIssuer,
  useResolvedAccountingProfile,
} from '@/core/companies'
import { businessYear } from '@/core/invoices'
import { useLoaded } from '@/core/records'
import { preferencesOfCompany } from '@/data/companies'
import { importedNumberAhead, nextNumber } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Notice, TextField } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useDraft } from '@/shared/hooks/forms/useDraft'

const prefixOf = (preferences: ReturnType<typeof preferencesOfCompany> | undefined) =>
  preferences?.invoiceTemplate?.invoiceNumberPrefix ?? ''

/** How invoices are numbered. The counter itself belongs to the register: nobody can set it. */
export default function SettingsAccountingCounterRoute() {
  const { activeCompanyId } = useCompanies()
  return <PrefixCard key={activeCompanyId} />
}

function PrefixCard() {
  const { t } = useTranslation()
  const { companies, activeCompanyId } = useCompanies()
  const { scope } = useCompanyScope()
  const { name } = useIssuer()
  const preferences = useResolvedAccountingProfile()?.preferences
  const { values, field } = useDraft(
    { prefix: prefixOf(preferences) },
    {
      name: null,
      savesItself: true,
      save(_, { prefix }) {
        // What other devices have set beside it stays.
        const invoiceTemplate = { ...preferences?.invoiceTemplate, invoiceNumberPrefix: prefix.trim() }
        patchProfile({ preferences: { invoiceTemplate } }, activeCompanyId)
      },
    },
  )
  const typed = values.prefix
  const year = businessYear()
  const own = scope(useLoaded(invoices))
  const ahead = importedNumberAhead(own, typed, year)
  const twin = companies.find(
    (company) => company.id !== activeCompanyId && prefixOf(preferencesOfCompany(company)) === typed.trim(),
  )
  const label = t('accounting.numbering.prefix', 'Begins with')
  return (
    <SettingsCard
      title={t('accounting.numbering.invoices', 'Invoices')}
      text={t(
        'accounting.numbering.text',
        'One after the other, without a gap. Each year begins with 1. Numbers that were given stay as they are.',
      )}
    >
      <SettingsRow title={label}>
        <TextField
          className="narrow"
          aria-label={label}
          placeholder="RE"
          maxLength={12}
          autoComplete="off"
          {...field('prefix')}
        />
      </SettingsRow>
      <SettingsRow title={t('accounting.numbering.next', 'The next invoice')}>
        <b>{nextNumber(own, typed, year)}</b>
      </SettingsRow>
      <SettingsRow title={t('accounting.numbering.creditNotes', 'Corrections')}>
        <span className="muted">RK-{year}-…</span>
      </SettingsRow>
      {ahead && (
        <Notice tone="warning">
          {t(
            'invoices.doubt.numberAhead',
            'Another program has given {number} already, and your numbers will reach it. Let them begin with something else.',
            { number: ahead },
          )}
        </Notice>
      )}
      {twin && (
        <p className="muted">
          {t(
            'accounting.numbering.twin',
            '{other} begins its numbers in the same way. Give {name} another beginning, so that no number is there twice.',
            { other: twin.name ?? '', name },
          )}
        </p>
      )}
    </SettingsCard>
  )
}
