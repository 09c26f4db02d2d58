/*
 * Edits the first and last day of a period and passes each change straight to the parent, with no
 * draft and no save step.
 */
import type { CashPeriod } from '@/data/cashbook'
import { useTranslation } from '@/i18n'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { ListFilterDialog } from '@/shared/components/ListFilterDialog'

interface FilterDialogProps {
  period: CashPeriod
  /**
   * How many entries fit at present, handed on to the dialog so the effect of a change can be
   * seen.
   */
  count: number
  /**
   * Gets a whole new period each time. Changing one day keeps the other, clearing passes an empty
   * object, and a missing day is shown as an empty field.
   */
  onChange: (period: CashPeriod) => void
  onClose: () => void
}

/** The days that the list shows, and that exports begin with. It applies at once. */
export function FilterDialog({ period, count, onChange, onClose }: FilterDialogProps) {
  const { t } = useTranslation()
  return (
    <ListFilterDialog
      title={t('kassenbuch.period', 'Period')}
      count={count}
      onClear={() => onChange({})}
      onClose={onClose}
    >
      <FieldGrid>
        <DayField
          label={t('invoices.filter.from', 'From')}
          value={period.from ?? ''}
          onChange={(from) => onChange({ ...period, from })}
        />
        <DayField
          label={t('invoices.filter.to', 'To')}
          value={period.to ?? ''}
          onChange={(to) => onChange({ ...period, to })}
        />
      </FieldGrid>
    </ListFilterDialog>
  )
}
