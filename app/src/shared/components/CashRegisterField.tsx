import { isInBooksOf } from '@/core/companies'
import { useRecords } from '@/core/records'
import { type CashRegister, cashRegisters } from '@/data/records/cashRegisters'
import { useTranslation } from '@/i18n'
import { Select } from './Select'

interface Owned {
  companyId?: string | null
}

/** Tills of the company to which a document belongs. */
export const useCashRegisters = (document: Owned): readonly CashRegister[] =>
  useRecords(cashRegisters)
    .filter(({ status }) => status !== 'archived')
    .filter(isInBooksOf(document))

interface CashRegisterFieldProps {
  document: Owned
  value: string
  onChange: (registerId: string) => void
}

/** Asks which till took the cash or gave it. People without a till are not asked. */
export function CashRegisterField({ document, value, onChange }: CashRegisterFieldProps) {
  const { t } = useTranslation()
  const registers = useCashRegisters(document)
  if (!registers.length) return null
  return (
    <Select
      label={t('kassenbuch.registers.choose', 'Till')}
      value={value}
      options={[
        { value: '', label: t('kassenbuch.registers.none', 'Not from a till') },
        ...registers.map(({ id, name }) => ({ value: id, label: name })),
      ]}
      onChange={onChange}
    />
  )
}
