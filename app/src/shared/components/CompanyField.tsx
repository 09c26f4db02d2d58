import type { ReactNode } from 'react'
import { companyOf, useCompanies } from '@/core/companies'
import { useTranslation } from '@/i18n'
import { Select } from './Select'

interface CompanyFieldProps {
  document: { companyId?: string | null }
  disabled?: boolean
  labelEnd?: ReactNode
  /** Stands there as long as nobody has chosen, where several documents are changed at once. */
  placeholder?: string
  onChange: (companyId: string) => void
}

/** Asks whose a draft is. People with one business are not asked. */
export function CompanyField({ document, onChange, ...rest }: CompanyFieldProps) {
  const { t } = useTranslation()
  const { companies } = useCompanies()
  const isOpen = rest.placeholder !== undefined && !document.companyId
  const own = isOpen ? undefined : companyOf(document)
  if (companies.length < 2) return null
  return (
    <Select
      label={t('accounting.company.field', 'Company')}
      value={own?.id ?? (isOpen ? null : '')}
      options={companies
        .filter(({ id, archivedAt }) => !archivedAt || id === own?.id)
        .map(({ id, name = '' }) => ({ value: id, label: name }))}
      onChange={onChange}
      {...rest}
    />
  )
}
