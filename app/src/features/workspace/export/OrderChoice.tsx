import { useTranslation } from '@/i18n'
import { Checkbox } from '@/shared/components'
import type { ListOrder } from './useSupplierParts'
import './SupplierChoice.css'

interface OrderChoiceProps {
  order: ListOrder
  onChange: (order: ListOrder) => void
}

/** Whether each provider gets a part or a file of its own. */
export function OrderChoice({ order, onChange }: OrderChoiceProps) {
  const { t } = useTranslation()
  const choices: [ListOrder, string][] = [
    ['grouped', t('workspace.export.grouped', 'Group by Provider')],
    ['separate', t('workspace.export.separate', 'Separate PDFs by Provider')],
  ]
  return (
    <fieldset className="export-choice">
      <legend>{t('workspace.export.divide', 'Divide')}</legend>
      {choices.map(([value, label]) => (
        <Checkbox
          key={value}
          checked={order === value}
          onChange={(checked) => onChange(checked ? value : 'list')}
        >
          {label}
        </Checkbox>
      ))}
    </fieldset>
  )
}
