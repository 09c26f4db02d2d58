/*
 * Edits an expense category or creates one, depending on whether the given category has an id. The
 * values start from defaults under the given category, live in a draft while the form is open, and
 * are checked there before saving. An edit stores only the changes, whereas a new category is
 * added whole and its id is reported through onNew.
 */
import { useIssuer } from '@/core/companies'
import { addCategory, editCategory, useExpenseCategories } from '@/core/expenses'
import { removeRecord } from '@/core/records'
import { usualVatRateOf, vatChoicesOf } from '@/data/companies'
import { type ExpenseCategory, expenseCategories } from '@/data/records/expenseCategories'
import { useTranslation } from '@/i18n'
import { DeleteButton, FormDialog, Select, TextField, ToggleSwitch } from '@/shared/components'
import { NumberField } from '@/shared/components/NumberField'
import { useDeletion } from '@/shared/hooks/forms/useDeletion'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatPercent } from '@/shared/utils/quantity'
import { Fields } from '../Fields'

interface CategoryFormProps {
  /** A category without an id is a new one. */
  category: Partial<ExpenseCategory>
  /**
   * Gets the id that addCategory gave; an edit doesn't call it.
   */
  onNew: (id: string) => void
  onClose: () => void
}

export function CategoryForm({ category, onNew, onClose }: CategoryFormProps) {
  const { t } = useTranslation()
  const all = useExpenseCategories()
  const remove = useDeletion()
  const { countryCode } = useIssuer()
  // The given category is spread last, so its values win over the defaults. One that only has a
  // name gets the usual VAT rate and key 66, while one with a key of its own keeps that.
  const begun: Partial<ExpenseCategory> = {
    defaultTaxRate: usualVatRateOf(countryCode),
    ustvaKey: '66',
    ...category,
  }
  const form = useDraft(begun, {
    name: 'expenseCategory',
    // A name in either language is enough, and blanks don't count as one; the message stands at
    // the German field. The account may stay empty, but no two categories may share one. The
    // category itself is left out by its id, or an unchanged account would clash with itself.
    check: ({ nameDe, nameEn, code }) => ({
      nameDe:
        !nameDe?.trim() &&
        !nameEn?.trim() &&
        t('expenses.categories.needsName', 'Write the name in one language.'),
      code:
        !!code &&
        all.some((other) => other.code === code && other.id !== category.id) &&
        t('expenses.categories.codeTaken', 'Another category has this account.'),
    }),
    // A new category needs the whole values, because the defaults that nobody touched are not
    // among the changes.
    save: (changes, whole) => {
      if (category.id) editCategory(category.id, changes)
      else onNew(addCategory(whole).id)
    },
  })
  const { field, set, values } = form
  // Both come from the given category, not from the draft. A built-in category gets no delete
  // button but can be hidden, and a new one offers neither.
  const { id, isBuiltIn } = category
  // The deductible share is held between 0 and 100: 130 becomes 100 and -10 becomes 0. An emptied
  // field counts as 100, as does a category without a share. The select works with strings, so the
  // VAT rate is turned into text and back into a number.
  return (
    <FormDialog
      form={form}
      title={t('expenses.categories.formTitle', 'Expense category')}
      summary={
        id &&
        !isBuiltIn && (
          <DeleteButton
            label={t('expenses.categories.delete', 'Delete. Its expenses stay without a category.')}
            onDelete={() => {
              // The form closes first, so it doesn't stay open on a category that is being
              // removed.
              onClose()
              remove(category.nameDe || category.nameEn, () => removeRecord(expenseCategories, id))
            }}
          />
        )
      }
      onClose={onClose}
    >
      <Fields>
        <TextField label={t('expenses.categories.nameDe', 'Name in German')} {...field('nameDe')} />
        <TextField label={t('expenses.categories.nameEn', 'Name in English')} {...field('nameEn')} />
        <Select
          label={t('expenses.vat.label', 'VAT')}
          value={String(values.defaultTaxRate ?? 0)}
          options={vatChoicesOf(countryCode, values.defaultTaxRate).map((rate) => ({
            value: String(rate),
            label: formatPercent(rate),
          }))}
          onChange={(rate) => set({ defaultTaxRate: Number(rate) })}
        />
        <TextField label={t('expenses.categories.codeLong', 'Account (SKR04)')} {...field('code')} />
        <TextField
          label={t('expenses.categories.euerLine', 'Line of the Anlage EÜR')}
          {...field('euerLine')}
        />
        <TextField label={t('expenses.categories.ustvaKey', 'Key of the UStVA')} {...field('ustvaKey')} />
        <NumberField
          label={t('expenses.categories.deductible', 'Deductible')}
          unit="%"
          value={values.deductibilityPct ?? 100}
          step={10}
          onChange={(share) => set({ deductibilityPct: Math.min(100, Math.max(0, share ?? 100)) })}
        />
      </Fields>
      {id && (
        <ToggleSwitch
          label={t('expenses.categories.isHidden', 'No longer offered')}
          checked={values.hidden === true}
          onChange={() => set({ hidden: !values.hidden })}
        />
      )}
    </FormDialog>
  )
}
