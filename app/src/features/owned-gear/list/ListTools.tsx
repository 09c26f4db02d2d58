import { ArrowDown, ArrowUp, ArrowUpDown, SlidersHorizontal } from 'lucide-react'
import { type Translate, useTranslation } from '@/i18n'
import { Button, IconButton, Menu } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { type GearOrder, gearOrders } from './groupGear'

const orderLabel = (t: Translate, by: GearOrder['by']): string => {
  switch (by) {
    case 'category':
      return t('ownedGear.category', 'Category')
    case 'name':
      return t('ownedGear.name', 'Name')
    case 'replacementValue':
      return t('ownedGear.replacementValue', 'Replacement value')
    case 'weight':
      return t('ownedGear.weight', 'Weight')
    case 'purchaseDate':
      return t('ownedGear.purchaseDate', 'Purchase date')
  }
}

interface ToolsProps {
  order: GearOrder
  onOrder: (order: GearOrder) => void
  brands: readonly string[]
  chosenBrands: readonly string[]
  onBrands: (brands: readonly string[]) => void
}

/** Filter by maker, and order. Choosing the same order again turns it round. */
export function ListTools({ order, onOrder, brands, chosenBrands, onBrands }: ToolsProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const button = (icon: typeof ArrowUpDown, word: string, label: string) =>
    isWide ? <Button icon={icon}>{word}</Button> : <IconButton icon={icon} label={label} />
  const brandWord = t('ownedGear.brand', 'Brand')
  return (
    <>
      {brands.length > 1 && (
        <Menu
          trigger={button(SlidersHorizontal, chosenBrands.join(', ') || brandWord, brandWord)}
          items={brands.map((brand) => ({
            label: brand,
            checked: chosenBrands.includes(brand),
            onSelect: () =>
              onBrands(
                chosenBrands.includes(brand)
                  ? chosenBrands.filter((other) => other !== brand)
                  : [...chosenBrands, brand],
              ),
          }))}
        />
      )}
      <Menu
        trigger={button(ArrowUpDown, orderLabel(t, order.by), t('ownedGear.sort', 'Sort'))}
        items={gearOrders.map((by) => {
          const isCurrent = by === order.by
          const Arrow = order.isDescending ? ArrowDown : ArrowUp
          return {
            label: orderLabel(t, by),
            checked: isCurrent,
            closes: true,
            detail: isCurrent && by !== 'category' && <Arrow size={14} />,
            onSelect: () =>
              onOrder({ by, isDescending: isCurrent && by !== 'category' && !order.isDescending }),
          }
        })}
      />
    </>
  )
}
