import { coverageScopes } from '@/data/insurance'
import type { ErpamCoverageScope } from '@/data/records/ownedGear'
import { type Translate, useTranslation } from '@/i18n'

function scopeLabel(t: Translate, scope: ErpamCoverageScope): string {
  switch (scope) {
    case 'stationary':
      return t('insurance.scope.stationary', 'stationary')
    case 'mobile-eu':
      return t('insurance.scope.eu', 'mobile, EU')
    case 'mobile-europe':
      return t('insurance.scope.europe', 'mobile, Europe')
    case 'mobile-worldwide':
      return t('insurance.scope.worldwide', 'mobile, worldwide')
  }
}

interface ScopeSelectProps {
  label: string
  /** Null for the choice that goes to many rows: the label stands in it. */
  value: ErpamCoverageScope | null
  onChange: (scope: ErpamCoverageScope) => void
}

/** Where something is covered. The browser's own list: there is one in each of a thousand rows. */
export function ScopeSelect({ label, value, onChange }: ScopeSelectProps) {
  const { t } = useTranslation()
  return (
    <select
      className="ui-field"
      aria-label={label}
      value={value ?? ''}
      onChange={({ target }) => {
        const scope = coverageScopes.find((known) => known === target.value)
        if (scope) onChange(scope)
      }}
    >
      {value === null && <option value="">{label}</option>}
      {coverageScopes.map((scope) => (
        <option key={scope} value={scope}>
          {scopeLabel(t, scope)}
        </option>
      ))}
    </select>
  )
}
