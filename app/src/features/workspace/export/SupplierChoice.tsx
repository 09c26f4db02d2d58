import { dotColor } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Checkbox, Provider } from '@/shared/components'
import { noProvider, type Supplier } from './gearListPart'
import './SupplierChoice.css'

interface SupplierChoiceProps {
  suppliers: readonly Supplier[]
  hidden: ReadonlySet<string>
  onChange: (hidden: ReadonlySet<string>) => void
}

const dotOf = ({ key, color }: Supplier) =>
  key === noProvider ? 'var(--v2-border-strong)' : dotColor(color ?? '')

/** Whose gear the document lists; "None" is the short way to the list of one house. */
export function SupplierChoice({ suppliers, hidden, onChange }: SupplierChoiceProps) {
  const { t } = useTranslation()
  const toggle = (key: string, isShown: boolean) => {
    const next = new Set(hidden)
    if (isShown) next.delete(key)
    else next.add(key)
    onChange(next)
  }
  const isAll = hidden.size === 0
  return (
    <fieldset className="export-choice">
      <legend>{t('workspace.export.providers', 'Providers')}</legend>
      <button
        type="button"
        className="ui-button link sm all"
        onClick={() => onChange(new Set(isAll ? suppliers.map(({ key }) => key) : []))}
      >
        {isAll ? t('workspace.export.none', 'None') : t('workspace.export.all', 'All')}
      </button>
      {suppliers.map((supplier) => (
        <Checkbox
          key={supplier.key}
          checked={!hidden.has(supplier.key)}
          onChange={(checked) => toggle(supplier.key, checked)}
        >
          <Provider name={supplier.name} color={dotOf(supplier)} />
          <small className="muted">{supplier.count}</small>
        </Checkbox>
      ))}
    </fieldset>
  )
}
