import { ArrowUpDown } from 'lucide-react'
import { type Translate, useTranslation } from '@/i18n'
import { Button, IconButton, Menu } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { type HouseOrder, houseOrders } from './houseView'

const orderLabel = (t: Translate, order: HouseOrder): string => {
  switch (order) {
    case 'name':
      return t('rentalHouses.order.name', 'Name A to Z')
    case 'nameDown':
      return t('rentalHouses.order.nameDown', 'Name Z to A')
    case 'country':
      return t('rentalHouses.country', 'Country')
    case 'added':
      return t('rentalHouses.order.added', 'Recently added')
  }
}

interface OrderMenuProps {
  order: HouseOrder
  onChange: (order: HouseOrder) => void
}

export function OrderMenu({ order, onChange }: OrderMenuProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  return (
    <Menu
      trigger={
        isWide ? (
          <Button icon={ArrowUpDown}>{orderLabel(t, order)}</Button>
        ) : (
          <IconButton icon={ArrowUpDown} label={t('rentalHouses.order.title', 'Sort')} />
        )
      }
      items={houseOrders.map((key) => ({
        label: orderLabel(t, key),
        checked: order === key,
        closes: true,
        onSelect: () => onChange(key),
      }))}
    />
  )
}
