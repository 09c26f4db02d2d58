/*
 * Offers the gear categories in a searchable list, headed by an automatic choice that names the
 * category derived from the device. An override on the item is shown as chosen, and picking the
 * automatic entry clears it.
 */
import { useMemo } from 'react'
import { GEAR_CATEGORIES } from '@/data/devices'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Combobox } from '@/shared/components'
import { filterName, useSectionName } from '@/shared/components/DevicePicker/sectionNames'
import { gearCategoryIn } from '@/shared/hooks/device/useListedGear'
import type { LibraryItem } from '@/types'

interface CategoryFieldProps {
  item: OwnedGearItem
  device: LibraryItem | undefined
  /**
   * Null means no override: the category is derived again.
   */
  onChange: (slug: string | null) => void
}

export function CategoryField({ item, device, onChange }: CategoryFieldProps) {
  const { t } = useTranslation()
  const nameOf = useSectionName()
  // The override is blanked in a copy, so this is the automatic category even while another is
  // chosen.
  const slug = gearCategoryIn({ ...item, category_override: null }, device)
  const own = slug ? nameOf(slug) : t('ownedGear.unknown', 'Unknown')
  // The empty value stands for the automatic entry; onChange turns it back into null.
  const options = useMemo(
    () => [
      { value: '', label: t('ownedGear.autoCategory', 'Auto (from device): {category}', { category: own }) },
      ...GEAR_CATEGORIES.map(({ slug, department }) => ({
        value: slug,
        label: nameOf(slug),
        detail: filterName(t, department),
        keywords: filterName(t, department),
      })),
    ],
    [t, own, nameOf],
  )
  return (
    <Combobox
      label={t('ownedGear.category', 'Category')}
      // A category that nobody knows leaves the field empty: whoever fills in many items finds the next by that.
      value={item.category_override ?? (slug ? '' : null)}
      placeholder={own}
      onChange={(slug) => onChange(slug || null)}
      options={options}
      clearable={false}
    />
  )
}
