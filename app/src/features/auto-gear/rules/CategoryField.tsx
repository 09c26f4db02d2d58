/*
 * Renders a select of the gear list categories held in the category order store and reports the
 * chosen name to the parent, which keeps the value.
 */
import { useStore } from 'zustand'
import { categoryOrder } from '@/data/auto-gear/services/autoGearCategoryOrder'
import { categoryDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'

interface CategoryFieldProps {
  value: string
  onChange: (category: string) => void
}

/** The category of the gear list into which something goes. */
export function CategoryField({ value, onChange }: CategoryFieldProps) {
  const { t } = useTranslation()
  const order = useStore(categoryOrder.store, (state) => state.value)
  // A value that the stored order lacks goes in front, so that the select can still show it: with
  // the order A, B and the value C the options are C, A, B.
  const names = !value || order.includes(value) ? order : [value, ...order]
  return (
    <Select
      className="category"
      aria-label={t('autoGear.editor.category', 'Category')}
      placeholder={t('autoGear.editor.category', 'Category')}
      value={value || null}
      onChange={onChange}
      options={names.map((name) => ({ value: name, label: categoryDisplayName(t, name) }))}
    />
  )
}
