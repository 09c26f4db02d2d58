import type { ReactNode } from 'react'
import { companyOf, useCompanies } from '@/core/companies'
import { useTranslation } from '@/i18n'
import { Select } from './Select'

interface CompanyFieldProps {
  document: { companyId?: string | null }
  disabled?: boolean
  labelEnd?: ReactNode
  onChange: (companyId: string) => void
}

/** Asks whose a draft is. People with one business are not asked. */
export function CompanyField({ document, onChange, ...rest }: CompanyFieldProps) {
  const { t } = useTranslation()
  const { companies } = useCompanies()
  const own = companyOf(document)
  if (companies.length < 2) return null
  return (
    <Select
      label={t('accounting.company.field', 'Company')}
      value={own?.id ?? ''}
      options={companies
        .filter(({ id, archivedAt }) => !archivedAt || id === own?.id)
        .map(({ id, name = '' }) => ({ value: id, label: name }))}
      onChange={onChange}
      {...rest}
    />
  )
}
