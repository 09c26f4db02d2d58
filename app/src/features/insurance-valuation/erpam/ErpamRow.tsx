import { ShieldOff } from 'lucide-react'
import { memo } from 'react'
import type { ErpamLine } from '@/data/insurance'
import { useTranslation } from '@/i18n'
import { Checkbox, IconButton } from '@/shared/components'
import { formatAmount } from '@/shared/utils/readAmount'
import { useInsuranceExclusion } from '../fleet/useInsuranceExclusion'
import type { InsuranceEntry } from '../fleet/useInsuranceValuation'
import { ScopeSelect } from './ScopeSelect'
import { saveScope } from './saveScope'

interface ErpamRowProps {
  entry: InsuranceEntry
  line: ErpamLine
  isChosen: boolean
  /** Has to stay the same function: a letter in a field above would draw all rows anew. */
  onChoose: (ids: readonly string[], isChosen: boolean) => void
}

/** A piece of gear as the insurer reads it. */
export const ErpamRow = memo(function ErpamRow({ entry, line, isChosen, onChoose }: ErpamRowProps) {
  const { t, locale } = useTranslation()
  const exclude = useInsuranceExclusion()
  return (
    <li>
      <Checkbox checked={isChosen} onChange={(isOn) => onChoose([entry.id], isOn)}>
        <span className="clip">{line.name}</span>
      </Checkbox>
      <span className="serials clip secondary">{line.serials || 'n/a'}</span>
      <span className="year secondary">{line.year}</span>
      <ScopeSelect
        label={t('insurance.erpam.scopeOf', 'Scope of {name}', { name: entry.name })}
        value={line.scope}
        onChange={(next) => saveScope([entry.id], next)}
      />
      <span className="value">
        {entry.isEstimated && '≈ '}
        {line.value === null ? '–' : formatAmount(line.value, locale)}
      </span>
      {entry.row.kind === 'item' ? (
        <IconButton
          icon={ShieldOff}
          size="sm"
          label={t('insurance.erpam.exclude', 'Exclude {name} from insurance', { name: entry.name })}
          onClick={() => exclude([entry.id], true)}
        />
      ) : (
        <span />
      )}
    </li>
  )
})
