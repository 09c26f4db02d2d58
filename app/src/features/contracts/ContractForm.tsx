import {
  type AgreedDay,
  agreedDaysOf,
  deriveTariffTimesheetSettings,
  followTerms,
  listMissingContractFields,
  paidDays,
  withAgreedDays,
} from '@/data/contracts'
import type { Contract, ContractFormData, ContractLanguage } from '@/data/records/contracts'
import { builtInAgreements } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, Select, TextField, ToggleSwitch } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { formatDateSpan } from '@/shared/utils/dates'
import { formatDays } from '@/shared/utils/dayRuns'
import { ClauseSections } from './ClauseSections'
import { ContractSection } from './ContractSection'
import { CrewRateHint } from './CrewRateHint'
import { DaySchedule } from './DaySchedule'
import { PartyFields } from './PartyFields'
import { PayFields } from './PayFields'
import './ContractForm.css'

interface ContractFormProps {
  contract: Contract
  /** Where the project has more days for somebody than are agreed: which ones, and all days together. */
  planned?: { added: string[]; duration: ContractFormData['duration'] } | null | undefined
  onForm: (fields: Partial<ContractFormData>) => void
  onChange: (fields: Partial<Contract>) => void
}

const noTariff = '__none__'

/** What a contract agrees on. Only what is still missing, and the pay, stand open at first. */
export function ContractForm({ contract, planned, onForm, onChange }: ContractFormProps) {
  const { t, tPlural } = useTranslation()
  const { formData, tariffId, language } = contract
  const { producer, contractor, subject, duration, compensation, order } = formData
  const missing = listMissingContractFields(formData)
  const lacks = (part: string) => missing.some((path) => path.startsWith(part))
  const days = agreedDaysOf(duration)
  const setDays = (agreed: AgreedDay[]) => onForm({ duration: withAgreedDays(duration, agreed) })
  const chooseTariff = (id: string) => {
    onChange({
      tariffId: id,
      formData: {
        ...formData,
        compensation:
          id === noTariff ? compensation : { ...compensation, ...deriveTariffTimesheetSettings(id) },
        ...followTerms(formData, contract, { tariffId: id, language }),
      },
    })
  }
  const party = (side: 'producer' | 'contractor', title: string) => (
    <fieldset>
      <legend className="caps">{title}</legend>
      <PartyFields
        party={formData[side]}
        onChange={(fields) => onForm({ [side]: { ...formData[side], ...fields } })}
      />
    </fieldset>
  )
  const { startDate, endDate } = duration
  const outside = days.flatMap(({ date }) =>
    (startDate && date < startDate) || (endDate && date > endDate) ? date : [],
  )
  const daysHint = (text: string, action: string, onClick: () => void) => (
    <p className="whole muted">
      {text}{' '}
      <Button size="sm" onClick={onClick}>
        {action}
      </Button>
    </p>
  )
  const languages: { value: ContractLanguage; label: string }[] = [
    { value: 'de', label: 'Deutsch' },
    { value: 'en', label: 'English' },
    // Contracts with customers come in these two alone.
    ...(order
      ? []
      : [
          { value: 'fr' as const, label: 'Français' },
          { value: 'it' as const, label: 'Italiano' },
        ]),
  ]
  const dayCount = tPlural('contracts.dayCount', paidDays(formData), {
    one: '{count} day',
    other: '{count} days',
  })
  return (
    <div className="contract-form ui-card">
      <div className="fields">
        {!order && (
          <Select
            label={t('contracts.tariff', 'Tariff / Collective Agreement')}
            value={tariffId}
            onChange={chooseTariff}
            options={[
              { value: noTariff, label: t('contracts.noTariff', 'None') },
              ...builtInAgreements.map(({ id, name, country }) => ({
                value: id,
                label: `${country} · ${name}`,
              })),
            ]}
          />
        )}
        <Select<ContractLanguage>
          label={t('contracts.language', 'Language')}
          value={language}
          onChange={(next) =>
            onChange({
              language: next,
              formData: { ...formData, ...followTerms(formData, contract, { tariffId, language: next }) },
            })
          }
          options={languages}
        />
      </div>
      <ContractSection
        title={t('contracts.parties', 'Parties')}
        summary={[producer.company || producer.name, contractor.name].filter(Boolean).join(' – ')}
        isOpen={lacks('producer') || lacks('contractor')}
      >
        {party(
          'producer',
          order ? t('contracts.seller', 'You') : t('contracts.producer', 'Producer / Employer'),
        )}
        {party(
          'contractor',
          order ? t('contracts.customer', 'Customer') : t('contracts.contractor', 'Contractor / Freelancer'),
        )}
      </ContractSection>
      <ContractSection
        title={t('contracts.work', 'Work')}
        summary={[subject.position, subject.projectName].filter(Boolean).join(', ')}
        isOpen={lacks('subject')}
      >
        {!order && (
          <TextField
            label={t('contracts.position', 'Position')}
            value={subject.position}
            onChange={(position) => onForm({ subject: { ...subject, position } })}
          />
        )}
        <TextField
          label={t('contracts.production', 'Production')}
          value={subject.projectName}
          onChange={(projectName) => onForm({ subject: { ...subject, projectName } })}
        />
        {!order && (
          <TextField
            label={t('contracts.productionType', 'Kind of production')}
            value={subject.productionType}
            onChange={(productionType) => onForm({ subject: { ...subject, productionType } })}
          />
        )}
        {!order && (
          <ToggleSwitch
            className="whole"
            label={t('contracts.freelancer', 'Works as a freelancer')}
            checked={subject.isFreelancer}
            onChange={() => onForm({ subject: { ...subject, isFreelancer: !subject.isFreelancer } })}
          />
        )}
      </ContractSection>
      <ContractSection
        title={t('contracts.duration', 'Duration')}
        summary={[formatDateSpan(duration.startDate, duration.endDate), !order && dayCount]
          .filter(Boolean)
          .join(', ')}
        isOpen={lacks('duration') || outside.length > 0 || !!planned}
      >
        <DayField
          label={t('contracts.startDate', 'Start Date')}
          value={duration.startDate}
          onChange={(startDate) => onForm({ duration: { ...duration, startDate } })}
        />
        <DayField
          label={t('contracts.endDate', 'End Date')}
          value={duration.endDate}
          onChange={(endDate) => onForm({ duration: { ...duration, endDate } })}
        />
        {!order && (
          <DaySchedule start={duration.startDate} end={duration.endDate} days={days} onChange={setDays} />
        )}
        {outside.length > 0 &&
          daysHint(
            t('contracts.daysOutside', 'Agreed, though not within these dates: {days}', {
              days: formatDays(outside),
            }),
            t('contracts.leaveOut', 'Leave them out'),
            () => setDays(days.filter(({ date }) => !outside.includes(date))),
          )}
        {planned &&
          daysHint(
            t('contracts.moved.more', 'Planned as well, and not agreed here: {days}', {
              days: formatDays(planned.added),
            }),
            t('contracts.moved.add', 'Add these days'),
            () => onForm({ duration: planned.duration }),
          )}
      </ContractSection>
      {!order && (
        <ContractSection title={t('contracts.pay', 'Pay')} isOpen>
          <PayFields
            contract={contract}
            onChange={(fields) => onForm({ compensation: { ...compensation, ...fields } })}
          />
          <CrewRateHint contract={contract} />
        </ContractSection>
      )}
      {!order && <ClauseSections formData={formData} onForm={onForm} />}
    </div>
  )
}
