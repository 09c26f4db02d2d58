import type { RentalCategory, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { dailyAmountOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, Dialog, Select, TextArea, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { formatPrice, formatSum, readPrice } from '@/shared/components/sales'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import { LineQuantity } from './LineQuantity'
import { groupOf } from './lineEdits'

interface LineDialogProps {
  line: RentalTransactionItem
  categories: readonly RentalCategory[]
  onChange: (patch: Partial<RentalTransactionItem>) => void
  onRemove: () => void
  onClose: () => void
}

/** Everything that a line can say. On phones its only form. */
export function LineDialog({ line, categories, onChange, onRemove, onClose }: LineDialogProps) {
  const { t, locale } = useTranslation()
  const isLinked = !!line.linked_from_project
  return (
    <Dialog
      isOpen
      savesAtOnce
      title={line.name || t('subrentals.form.nameless', 'Without a name')}
      summary={t('subrentals.form.sumADay', '{amount} a day', {
        amount: formatSum(dailyAmountOf(line), locale),
      })}
      onClose={onClose}
      onSubmit={onClose}
      actions={
        <>
          {!isLinked && <DeleteButton label={t('subrentals.delete', 'Delete')} onDelete={onRemove} />}
          <Button type="submit" variant="primary">
            {t('common.done', 'Done')}
          </Button>
        </>
      }
    >
      <div className="subrental-fields">
        <TextField
          className="whole"
          label={t('subrentals.form.item', 'Item')}
          value={line.name}
          readOnly={isLinked}
          onChange={(name) => onChange({ name })}
        />
        <LineQuantity
          label={t('subrentals.form.quantity', 'Quantity')}
          hint={t('subrentals.form.blanket', 'Empty is a blanket')}
          line={line}
          onChange={onChange}
        />
        <AmountField
          label={t('subrentals.form.dayPrice', 'Price a day')}
          value={line.price}
          read={readPrice}
          format={formatPrice}
          disabled={isLinked}
          onChange={(price) => onChange({ price: price ?? 0 })}
        />
        <AmountField
          label={t('subrentals.form.discount', 'Discount')}
          suffix="%"
          value={line.discount || null}
          read={readQuantity}
          format={formatQuantity}
          disabled={isLinked}
          onChange={(discount) => onChange({ discount: discount ?? 0 })}
        />
        <Select
          label={t('subrentals.form.group', 'Group')}
          value={groupOf(line, categories) ?? ''}
          options={[
            { value: '', label: t('subrentals.form.uncategorized', 'Uncategorized') },
            ...categories.map(({ id, name = '' }) => ({ value: id, label: name })),
          ]}
          onChange={(categoryId) => onChange({ categoryId })}
        />
        <TextField
          className="whole"
          label={t('subrentals.form.barcode', 'Bar code')}
          hint={t('subrentals.form.barcodeHint', 'What its label says: the notes tick it by a scan')}
          value={line.barcode}
          onChange={(barcode) => onChange({ barcode })}
        />
        <TextArea
          className="whole"
          label={t('subrentals.form.note', 'Note on all documents')}
          rows={2}
          value={line.note}
          onChange={(note) => onChange({ note })}
        />
      </div>
    </Dialog>
  )
}
