import { ArrowUpDown } from 'lucide-react'
import { type Translate, useTranslation } from '@/i18n'
import { Button, IconButton, Menu } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { ContactOrder } from './findContacts'

const orders: readonly ContactOrder[] = ['department', 'name', 'company', 'edited']
const orderLabel = (t: Translate, order: ContactOrder): string => {
  switch (order) {
    case 'department':
      return t('contacts.order.department', 'Department')
    case 'name':
      return t('contacts.order.name', 'Name')
    case 'company':
      return t('contacts.order.company', 'Company')
    case 'edited':
      return t('contacts.order.edited', 'Last changed')
  }
}

interface OrderMenuProps {
  order: ContactOrder
  onChange: (order: ContactOrder) => void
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
          <IconButton icon={ArrowUpDown} label={t('contacts.order.title', 'Sort')} />
        )
      }
      items={orders.map((key) => ({
        label: orderLabel(t, key),
        checked: order === key,
        closes: true,
        onSelect: () => onChange(key),
      }))}
    />
  )
}
