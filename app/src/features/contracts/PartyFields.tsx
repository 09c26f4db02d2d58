import type { ContractParty } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'

interface PartyFieldsProps {
  party: ContractParty
  onChange: (fields: Partial<ContractParty>) => void
}

/** A party of the contract, as the paper names it. */
export function PartyFields({ party, onChange }: PartyFieldsProps) {
  const { t } = useTranslation()
  const fields: [keyof ContractParty, string][] = [
    ['name', t('contracts.name', 'Name')],
    ['company', t('contracts.company', 'Company')],
    ['street', t('contracts.street', 'Street')],
    ['zip', t('contracts.zip', 'Postal code')],
    ['city', t('contracts.city', 'City')],
    ['country', t('contracts.country', 'Country')],
    ['email', t('contracts.email', 'Email')],
    ['phone', t('contracts.phone', 'Phone')],
    ['taxId', t('contracts.taxId', 'Tax number')],
  ]
  return fields.map(([name, label]) => (
    <TextField
      key={name}
      label={label}
      autoComplete="off"
      value={party[name]}
      onChange={(value) => onChange({ [name]: value })}
    />
  ))
}
