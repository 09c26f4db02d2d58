import { addProduct, useIssuer } from '@/core/companies'
import { updateRecord } from '@/core/records'
import { LINE_UNITS, unitInName } from '@/data/invoices'
import { type Product, products } from '@/data/records/products'
import { useTranslation } from '@/i18n'
import { FormDialog, Select, TextArea, TextField, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { formatPrice, readPrice, useUnitName } from '@/shared/components/sales'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatQuantity } from '@/shared/utils/quantity'
import { currencyUnit } from '@/shared/utils/readAmount'
import { Fields } from '../Fields'

interface ProductFormProps {
  /** A product without an id is a new one. */
  product: Partial<Product>
  onNew: (id: string) => void
  onClose: () => void
}

/** As long as nobody chose the unit of a new product, its name may say it. */
const unitOf = ({ defaultUnit, nameDe = '', nameEn = '' }: Partial<Product>): string =>
  defaultUnit ?? unitInName(nameDe) ?? unitInName(nameEn) ?? 'pcs'

export function ProductForm({ product, onNew, onClose }: ProductFormProps) {
  const { t } = useTranslation()
  const unitName = useUnitName()
  const { currency, taxRate } = useIssuer()
  const begun: Partial<Product> = {
    defaultTaxRate: taxRate,
    ...(product.id && { defaultUnit: 'pcs' }),
    ...product,
  }
  const form = useDraft(begun, {
    name: 'product',
    check: ({ nameDe }) => ({
      nameDe: !nameDe?.trim() && t('accounting.products.needsName', 'Write the name.'),
    }),
    save: (changes, whole) => {
      if (product.id) updateRecord(products, product.id, changes)
      else onNew(addProduct({ ...whole, defaultUnit: unitOf(whole) }).id)
    },
  })
  const { field, set, values } = form
  return (
    <FormDialog form={form} title={t('accounting.products.formTitle', 'Product')} onClose={onClose}>
      <Fields>
        <TextField label={t('accounting.products.nameDe', 'Name in German')} {...field('nameDe')} />
        <TextField label={t('accounting.products.nameEn', 'Name in English')} {...field('nameEn')} />
        <AmountField
          label={t('accounting.products.priceIn', 'Net price {currency}', {
            currency: currencyUnit(currency),
          })}
          value={values.defaultUnitPrice}
          read={readPrice}
          format={formatPrice}
          onChange={(price) => set({ defaultUnitPrice: price ?? 0 })}
        />
        <Select
          label={t('accounting.products.unit', 'Unit')}
          value={unitOf(values)}
          options={LINE_UNITS.map((unit) => ({ value: unit as string, label: unitName(unit, 1) }))}
          onChange={(defaultUnit) => set({ defaultUnit })}
        />
        <AmountField
          label={t('accounting.products.taxRate', 'VAT %')}
          value={values.defaultTaxRate}
          format={formatQuantity}
          onChange={(rate) => set({ defaultTaxRate: Math.min(100, Math.max(0, rate ?? 0)) })}
        />
        <TextField label={t('accounting.products.sku', 'Item no.')} {...field('sku')} />
      </Fields>
      <TextArea
        label={t('accounting.products.description', 'Text on the invoice')}
        rows={2}
        {...field('defaultDescription')}
      />
      {product.id && (
        <ToggleSwitch
          label={t('accounting.products.isArchived', 'No longer offered')}
          checked={values.archived === true}
          onChange={() => set({ archived: !values.archived })}
        />
      )}
    </FormDialog>
  )
}
