import type { ReactNode } from 'react'
import { deriveTariffTimesheetSettings, resolveContractTariff } from '@/data/contracts'
import type { Contract, ContractDay, ContractFormData, ContractLanguage } from '@/data/records/contracts'
import { builtInAgreements } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Select, TextField, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { CancellationFields } from './CancellationFields'
import { DaySchedule } from './DaySchedule'
import { PartyFields } from './PartyFields'
import { WorkingTimeFields } from './WorkingTimeFields'

interface ContractFormProps {
  contract: Contract
  onForm: (fields: Partial<ContractFormData>) => void
  onChange: (fields: Partial<Contract>) => void
}

const noTariff = '__none__'

export function ContractForm({ contract, onForm, onChange }: ContractFormProps) {
  const { t } = useTranslation()
  const { formData, tariffId, language } = contract
  const { subject, duration, compensation, equipmentRental = {}, optionalClauses = {} } = formData
  const isLumpSum = compensation.compensationType === 'lumpSum'
  const setPay = (fields: object) => onForm({ compensation: { ...compensation, ...fields } })
  const setDays = (daySchedule: ContractDay[]) => onForm({ duration: { ...duration, daySchedule } })
  const chooseTariff = (id: string) => {
    const { extensions } = resolveContractTariff(id)
    onChange({
      tariffId: id,
      formData: {
        ...formData,
        compensation:
          id === noTariff ? compensation : { ...compensation, ...deriveTariffTimesheetSettings(id) },
        governingLaw: extensions.defaultGoverningLaw?.[language] ?? formData.governingLaw,
        jurisdiction: extensions.defaultJurisdiction?.[language] ?? formData.jurisdiction,
      },
    })
  }
  const party = (side: 'producer' | 'contractor') => (
    <PartyFields
      party={formData[side]}
      onChange={(fields) => onForm({ [side]: { ...formData[side], ...fields } })}
    />
  )
  return (
    <div className="contract-form">
      <div className="fields">
        <Select<ContractLanguage>
          label={t('contracts.language', 'Language')}
          value={language}
          onChange={(next) => onChange({ language: next })}
          options={[
            { value: 'de', label: 'Deutsch' },
            { value: 'en', label: 'English' },
            { value: 'fr', label: 'Français' },
            { value: 'it', label: 'Italiano' },
          ]}
        />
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
      </div>
      <Section title={t('contracts.producer', 'Producer / Employer')}>{party('producer')}</Section>
      <Section title={t('contracts.contractor', 'Contractor / Freelancer')}>{party('contractor')}</Section>
      <Section title={t('contracts.work', 'Work')}>
        <TextField
          label={t('contracts.production', 'Production')}
          value={subject.projectName}
          onChange={(projectName) => onForm({ subject: { ...subject, projectName } })}
        />
        <TextField
          label={t('contracts.position', 'Position')}
          value={subject.position}
          onChange={(position) => onForm({ subject: { ...subject, position } })}
        />
        <TextField
          label={t('contracts.productionType', 'Kind of production')}
          value={subject.productionType}
          onChange={(productionType) => onForm({ subject: { ...subject, productionType } })}
        />
        <ToggleSwitch
          className="whole"
          label={t('contracts.freelancer', 'Works as a freelancer')}
          checked={subject.isFreelancer}
          onChange={() => onForm({ subject: { ...subject, isFreelancer: !subject.isFreelancer } })}
        />
      </Section>
      <Section title={t('contracts.days', 'Days')}>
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
        <DaySchedule days={duration.daySchedule} onChange={setDays} />
      </Section>
      <Section title={t('contracts.pay', 'Pay')}>
        <Select
          label={t('contracts.payType', 'Paid by')}
          value={isLumpSum ? (compensation.lumpSumKind ?? 'project') : 'day'}
          onChange={(kind) =>
            setPay(
              kind === 'day'
                ? { compensationType: 'dayRate' }
                : { compensationType: 'lumpSum', lumpSumKind: kind as 'project' | 'daily' },
            )
          }
          options={[
            { value: 'day', label: t('contracts.dayRate', 'Day rate') },
            { value: 'project', label: t('contracts.lumpSum', 'Lump sum') },
            { value: 'daily', label: t('contracts.lumpSumDaily', 'Lump sum per day') },
          ]}
        />
        <AmountField
          label={isLumpSum ? t('contracts.lumpSum', 'Lump sum') : t('contracts.dayRate', 'Day rate')}
          value={(isLumpSum ? compensation.lumpSumTotal : compensation.dayRate) ?? null}
          onChange={(amount) => setPay({ [isLumpSum ? 'lumpSumTotal' : 'dayRate']: amount ?? 0 })}
        />
      </Section>
      {!isLumpSum && (
        <Section title={t('contracts.workingTime', 'Working time')}>
          <WorkingTimeFields contract={contract} onChange={setPay} />
        </Section>
      )}
      <Section title={t('contracts.equipment', 'Own equipment')}>
        <ToggleSwitch
          className="whole"
          label={t('contracts.rentsOut', 'Brings own equipment for a fee')}
          checked={equipmentRental.enabled ?? false}
          onChange={() =>
            onForm({ equipmentRental: { ...equipmentRental, enabled: !equipmentRental.enabled } })
          }
        />
        {equipmentRental.enabled && (
          <>
            <TextField
              label={t('contracts.what', 'What')}
              value={equipmentRental.description ?? ''}
              onChange={(description) => onForm({ equipmentRental: { ...equipmentRental, description } })}
            />
            <AmountField
              label={t('contracts.flatFee', 'Flat fee')}
              value={equipmentRental.flatRate ?? null}
              onChange={(flatRate) =>
                onForm({ equipmentRental: { ...equipmentRental, flatRate: flatRate ?? undefined } })
              }
            />
            <ToggleSwitch
              className="whole"
              label={t('contracts.insured', 'Insurance is included')}
              checked={equipmentRental.includesInsurance ?? false}
              onChange={() =>
                onForm({
                  equipmentRental: {
                    ...equipmentRental,
                    includesInsurance: !equipmentRental.includesInsurance,
                  },
                })
              }
            />
          </>
        )}
      </Section>
      <Section title={t('contracts.cancellation.title', 'If days are cancelled')}>
        <CancellationFields
          formData={formData}
          onChange={(cancellationTiers) =>
            onForm({ optionalClauses: { ...optionalClauses, cancellationTiers } })
          }
        />
      </Section>
      <Section title={t('contracts.more', 'Law and secrecy')}>
        <TextField
          label={t('contracts.law', 'Governing law')}
          value={formData.governingLaw ?? ''}
          onChange={(governingLaw) => onForm({ governingLaw })}
        />
        <TextField
          label={t('contracts.jurisdiction', 'Place of jurisdiction')}
          value={formData.jurisdiction ?? ''}
          onChange={(jurisdiction) => onForm({ jurisdiction })}
        />
        <TextField
          label={t('contracts.nda', 'Confidential for')}
          suffix={t('contracts.months', 'months')}
          inputMode="numeric"
          value={String(optionalClauses.ndaDurationMonths ?? 24)}
          onChange={(text) =>
            onForm({
              optionalClauses: { ...optionalClauses, ndaDurationMonths: Number.parseInt(text, 10) || 0 },
            })
          }
        />
        <TextField
          label={t('contracts.clients', 'Protected clients')}
          value={optionalClauses.protectedClients?.join(', ') ?? ''}
          onChange={(text) =>
            onForm({
              optionalClauses: {
                ...optionalClauses,
                protectedClients: text.split(',').map((name) => name.trimStart()),
              },
            })
          }
        />
      </Section>
    </div>
  )
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <details open>
    <summary>{title}</summary>
    <div className="fields">{children}</div>
  </details>
)
