import { SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import { attributeLabel } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Menu, type MenuItem } from '@/shared/components'
import { useAttributeText } from '@/shared/hooks/device/useAttributeText'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { withToggled } from '@/shared/utils/withToggled'
import { attributeChoices, filterGear, type GearView } from './gearFilter'
import { ToolButton } from './ToolButton'

interface FilterMenuProps {
  /** All items of the register. */
  items: readonly ListedGear[]
  view: GearView
  onChange: (view: GearView) => void
}

/** Choices are kept as texts; a number is shown with its unit. */
const asStored = (text: string) => (text.trim() && Number.isFinite(Number(text)) ? Number(text) : text)

/** Narrows the list by maker, and by what its devices have: a mount, a front diameter, a connector. */
export function FilterMenu({ items, view, onChange }: FilterMenuProps) {
  const { t } = useTranslation()
  const attributeText = useAttributeText()
  const [isOpen, setIsOpen] = useState(false)
  const { brands = [], attributes = {}, ...others } = view
  const chosen = [
    ...brands,
    ...Object.entries(attributes).flatMap(([name, values]) =>
      values.map((value) => attributeText({ name, value: asStored(value) })),
    ),
  ]
  const set = (fields: Pick<GearView, 'brands' | 'attributes'>) => {
    const next = { brands, attributes, ...fields }
    const used = Object.entries(next.attributes).filter(([, values]) => values.length)
    onChange({
      ...others,
      ...(next.brands.length && { brands: next.brands }),
      ...(used.length && { attributes: Object.fromEntries(used) }),
    })
  }
  /** Reads all devices of the part that is shown, so only once somebody looks. */
  const entries = (): MenuItem[] => {
    const part = filterGear(items, others)
    const known = [...new Set(part.map(({ __deviceBrand }) => __deviceBrand))].filter(Boolean).sort()
    const choices = attributeChoices(part)
    return [
      !known.length &&
        !choices.length && {
          label: t('ownedGear.brand', 'Brand'),
          disabledReason: t('ownedGear.noBrand', 'Only gear from the device library has one.'),
        },
      known.length > 0 && {
        label: t('ownedGear.brand', 'Brand'),
        detail: brands.length || undefined,
        items: known.map((brand) => ({
          label: brand,
          checked: brands.includes(brand),
          onSelect: () => set({ brands: withToggled(brands, brand) }),
        })),
      },
      ...choices.map(({ name, values }) => ({
        label: attributeLabel(t, { name }),
        detail: attributes[name]?.length || undefined,
        items: values.map(({ value, count }) => ({
          label: attributeText({ name, value }),
          detail: count,
          checked: attributes[name]?.includes(String(value)) ?? false,
          onSelect: () =>
            set({
              attributes: { ...attributes, [name]: withToggled(attributes[name] ?? [], String(value)) },
            }),
        })),
      })),
      chosen.length > 0 && 'line',
      chosen.length > 0 && {
        label: t('ownedGear.clearFilter', 'Show all'),
        onSelect: () => onChange(others),
      },
    ]
  }
  return (
    <Menu
      onOpenChange={setIsOpen}
      trigger={
        <ToolButton
          icon={SlidersHorizontal}
          word={chosen.join(', ') || t('ownedGear.filter', 'Filter')}
          label={t('ownedGear.filter', 'Filter')}
          isSet={chosen.length > 0}
        />
      }
      items={isOpen ? entries() : []}
    />
  )
}
