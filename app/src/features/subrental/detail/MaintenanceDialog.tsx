import { logMaintenance, type MaintenanceFields } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { linesOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { FormDialog, Segmented, Select, TextArea, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast } from '@/shared/services/showToast'

/** Own gear of a rental, each item once. */
export const ownItemsOf = (rental: RentalTransaction): { value: string; label: string }[] => [
  ...new Map(
    linesOf(rental).flatMap(({ gear_id: value, name: label = '' }) =>
      value ? [[value, { value, label }] as const] : [],
    ),
  ).values(),
]

interface MaintenanceDialogProps {
  rental: RentalTransaction
  onClose: () => void
}

/** What was done to gear that came back: it stands in the history of the item. */
export function MaintenanceDialog({ rental, onClose }: MaintenanceDialogProps) {
  const { t } = useTranslation()
  const items = ownItemsOf(rental)
  const today = useToday()
  const form = useDraft<MaintenanceFields>(
    {
      owned_gear_id: items[0]?.value ?? null,
      type: 'maintenance',
      provider: '',
      notes: '',
      date: today,
      cost: null,
    },
    {
      name: 'subrentalMaintenance',
      save: (_, fields) => {
        logMaintenance(fields)
        showToast({ type: 'success', message: t('subrentals.maintenance.logged', 'Maintenance logged') })
      },
    },
  )
  return (
    <FormDialog
      form={form}
      title={t('subrentals.maintenance.title', 'Log maintenance')}
      action={t('subrentals.maintenance.log', 'Log')}
      onClose={onClose}
    >
      <Select
        label={t('subrentals.form.item', 'Item')}
        value={form.values.owned_gear_id ?? ''}
        options={items}
        onChange={(owned_gear_id) => form.set({ owned_gear_id })}
      />
      <Segmented
        label={t('subrentals.maintenance.kind', 'Kind')}
        value={form.values.type}
        onChange={(type) => form.set({ type })}
        segments={[
          { value: 'maintenance', label: t('subrentals.maintenance.service', 'Maintenance') },
          { value: 'repair', label: t('subrentals.maintenance.repair', 'Repair') },
        ]}
      />
      <TextField label={t('subrentals.maintenance.provider', 'Done by')} {...form.field('provider')} />
      <DayField label={t('subrentals.maintenance.date', 'Day')} {...form.field('date')} />
      <AmountField label={t('subrentals.maintenance.cost', 'Cost')} {...form.field('cost')} />
      <TextArea label={t('subrentals.maintenance.notes', 'Notes')} rows={2} {...form.field('notes')} />
    </FormDialog>
  )
}
