import { ShieldOff } from 'lucide-react'
import type { ErpamLine } from '@/data/insurance'
import type { ErpamCoverageScope } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Checkbox, IconButton } from '@/shared/components'
import { formatAmount } from '@/shared/utils/readAmount'
import type { InsuranceEntry } from '../fleet/useInsuranceValuation'
import { ScopeSelect } from './ScopeSelect'
import { saveScope } from './saveScope'

interface ErpamRowProps {
  entry: InsuranceEntry
  line: ErpamLine
  scope: ErpamCoverageScope
  isChosen: boolean
  onChoose: (isChosen: boolean) => void
  onExclude: () => void
}

/** One row as the insurer reads it. */
export function ErpamRow({ entry, line, scope, isChosen, onChoose, onExclude }: ErpamRowProps) {
  const { t, locale } = useTranslation()
  return (
    <li>
      <Checkbox checked={isChosen} onChange={onChoose}>
        <span className="clip">{line.name}</span>
      </Checkbox>
      <span className="serials clip secondary">{line.serials || 'n/a'}</span>
      <span className="year secondary">{line.year}</span>
      <ScopeSelect
        label={t('insurance.erpam.scopeOf', 'Scope of {name}', { name: entry.name })}
        value={scope}
        onChange={(next) => saveScope([entry.id], next)}
      />
      <span className="value">{line.value === null ? '–' : formatAmount(line.value, locale)}</span>
      {entry.row.kind === 'item' ? (
        <IconButton
          icon={ShieldOff}
          size="sm"
          label={t('insurance.erpam.exclude', 'Exclude {name} from insurance', { name: entry.name })}
          onClick={onExclude}
        />
      ) : (
        <span />
      )}
    </li>
  )
}
