/*
 * Offers four orders for the house list in a menu with translated labels. It keeps no state: the
 * caller passes the current order in and hears of a new one through onChange.
 */
import { useTranslation } from '@/i18n'
import { SortMenu } from '@/shared/components'
import type { HouseOrder } from './houseView'

interface OrderMenuProps {
  order: HouseOrder
  onChange: (order: HouseOrder) => void
}

export function OrderMenu(props: OrderMenuProps) {
  const { t } = useTranslation()
  return (
    <SortMenu
      {...props}
      orders={[
        ['name', t('rentalHouses.order.name', 'Name A to Z')],
        ['nameDown', t('rentalHouses.order.nameDown', 'Name Z to A')],
        ['country', t('rentalHouses.country', 'Country')],
        ['added', t('rentalHouses.order.added', 'Recently added')],
      ]}
    />
  )
}
