import { contractCurrency } from '@/data/contracts'
import type { ContractFormData } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { TextField, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { formatCurrency } from '@/shared/utils/currency'
import { currencyUnit } from '@/shared/utils/readAmount'
import { CancellationFields } from './CancellationFields'
import { ContractSection } from './ContractSection'

interface ClauseSectionsProps {
  formData: ContractFormData
  onForm: (fields: Partial<ContractFormData>) => void
}

/** What not every contract agrees on. */
export function ClauseSections({ formData, onForm }: ClauseSectionsProps) {
  const { t, tPlural, locale } = useTranslation()
  const { equipmentRental = {}, optionalClauses = {}, governingLaw = '', jurisdiction = '' } = formData
  const { cancellationTiers = [], ndaDurationMonths = 24, protectedClients = [] } = optionalClauses
  const setEquipment = (fields: object) => onForm({ equipmentRental: { ...equipmentRental, ...fields } })
  const setClauses = (fields: object) => onForm({ optionalClauses: { ...optionalClauses, ...fields } })
  return (
    <>
      <ContractSection
        title={t('contracts.equipment', 'Own equipment')}
        summary={
          equipmentRental.enabled
            ? formatCurrency(equipmentRental.flatRate ?? 0, contractCurrency(formData), { locale })
            : t('contracts.noEquipment', 'None')
        }
      >
        <ToggleSwitch
          className="whole"
          label={t('contracts.rentsOut', 'Brings own equipment for a fee')}
          checked={equipmentRental.enabled ?? false}
          onChange={() => setEquipment({ enabled: !equipmentRental.enabled })}
        />
        {equipmentRental.enabled && (
          <>
            <TextField
              label={t('contracts.what', 'What')}
              value={equipmentRental.description ?? ''}
              onChange={(description) => setEquipment({ description })}
            />
            <AmountField
              label={t('contracts.flatFee', 'Flat fee')}
              suffix={currencyUnit(contractCurrency(formData))}
              value={equipmentRental.flatRate ?? null}
              onChange={(flatRate) => setEquipment({ flatRate: flatRate ?? undefined })}
            />
            <ToggleSwitch
              className="whole"
              label={t('contracts.insured', 'Insurance is included')}
              checked={equipmentRental.includesInsurance ?? false}
              onChange={() => setEquipment({ includesInsurance: !equipmentRental.includesInsurance })}
            />
          </>
        )}
      </ContractSection>
      <ContractSection
        title={t('contracts.cancellation.title', 'If days are canceled')}
        summary={
          cancellationTiers.length
            ? tPlural('contracts.cancellation.steps', cancellationTiers.length, {
                one: '{count} step',
                other: '{count} steps',
              })
            : t('contracts.cancellation.nothing', 'Nothing agreed')
        }
      >
        <CancellationFields
          formData={formData}
          onChange={(steps) => setClauses({ cancellationTiers: steps })}
        />
      </ContractSection>
      <ContractSection
        title={t('contracts.more', 'Law and secrecy')}
        summary={[
          jurisdiction || governingLaw,
          tPlural('contracts.secretFor', ndaDurationMonths, {
            one: 'confidential for {count} month',
            other: 'confidential for {count} months',
          }),
        ]
          .filter(Boolean)
          .join(', ')}
      >
        <TextField
          label={t('contracts.law', 'Governing law')}
          value={governingLaw}
          onChange={(law) => onForm({ governingLaw: law })}
        />
        <TextField
          label={t('contracts.jurisdiction', 'Place of jurisdiction')}
          value={jurisdiction}
          onChange={(place) => onForm({ jurisdiction: place })}
        />
        <TextField
          label={t('contracts.nda', 'Confidential for')}
          suffix={t('contracts.months', 'months')}
          inputMode="numeric"
          value={String(ndaDurationMonths)}
          onChange={(text) => setClauses({ ndaDurationMonths: Number.parseInt(text, 10) || 0 })}
        />
        <TextField
          label={t('contracts.clients', 'Protected clients')}
          value={protectedClients.join(', ')}
          onChange={(text) =>
            setClauses({ protectedClients: text.split(',').map((name) => name.trimStart()) })
          }
        />
      </ContractSection>
    </>
  )
}
