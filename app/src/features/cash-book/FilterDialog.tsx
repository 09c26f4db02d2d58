import type { CashPeriod } from '@/data/cashbook'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'

interface FilterDialogProps {
  period: CashPeriod
  count: number
  onChange: (period: CashPeriod) => void
  onClose: () => void
}

/** The days that the list shows, and that exports begin with. It applies at once. */
export function FilterDialog({ period, count, onChange, onClose }: FilterDialogProps) {
  const { t } = useTranslation()
  return (
    <Dialog
      isOpen
      savesAtOnce
      title={t('kassenbuch.period', 'Period')}
      summary={count}
      onClose={onClose}
      onSubmit={onClose}
      actions={
        <>
          <Button onClick={() => onChange({})}>{t('invoices.filter.clear', 'Show all')}</Button>
          <Button type="submit" variant="primary">
            {t('common.done', 'Done')}
          </Button>
        </>
      }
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
    </Dialog>
  )
}
