import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { OrderStatus } from '@/data/accessories/services/accessoriesOrders'
import { translate } from '@/i18n'
import { OrderHistory } from './OrderHistory'

it.each<[OrderStatus, boolean]>([
  ['pending', false],
  ['paid', true],
  ['delivered', true],
  ['refunded', false],
])('offers only what is paid and stays for a gear list: %s', (status, isOffered) => {
  const order = { id: 'o', number: 1001, status, total_cents: 500, created_at: '2027-01-02', items: [] }
  render(
    <OrderHistory
      orders={[order as never]}
      loading={false}
      error={undefined}
      t={translate}
      onAgain={() => undefined}
    />,
  )
  expect(!!screen.queryByRole('button', { name: 'Add to project' })).toBe(isOffered)
})
