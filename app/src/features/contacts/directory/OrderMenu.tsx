import { useTranslation } from '@/i18n'
import { SortMenu } from '@/shared/components'
import type { ContactOrder } from './findContacts'

interface OrderMenuProps {
  order: ContactOrder
  onChange: (order: ContactOrder) => void
}

export function OrderMenu(props: OrderMenuProps) {
  const { t } = useTranslation()
  return (
    <SortMenu
      {...props}
      orders={[
        ['department', t('contacts.order.department', 'Department')],
        ['name', t('contacts.order.name', 'Name')],
        ['company', t('contacts.order.company', 'Company')],
        ['edited', t('contacts.order.edited', 'Last changed')],
      ]}
    />
  )
}
