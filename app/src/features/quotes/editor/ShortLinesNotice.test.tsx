import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { Quote } from '@/data/records/customerQuotes'
import { appContexts } from '@/shared/contexts/appContexts'
import { ShortLinesNotice } from './ShortLinesNotice'

it('warns of own gear on a quote that was sold or lost, also of what a set brings', () => {
  replaceAppState({
    ...getAppState(),
    ownedGear: [
      { id: 'lens', label: 'Velden 85', deleted_at: '2027-01-02' },
      { id: 'camera', label: 'Tarn K6', status: 'lost' },
      { id: 'legs', label: 'Brink 100' },
    ],
    gearSets: [{ id: 'set', name: 'Night kit', items: [{ id: 'm', owned_gear_id: 'camera', quantity: 1 }] }],
  })
  const line = (id: string, gearRef: object) => ({ id, gearRef })
  const lineItems = [
    line('a', { kind: 'ownedGear', id: 'lens', baseQuantity: 1 }),
    line('b', { kind: 'gearSet', id: 'set' }),
    line('c', { kind: 'ownedGear', id: 'legs', baseQuantity: 1 }),
  ]
  const quote = (leistungsdatumEnd: string) => ({ id: 'q', lineItems, leistungsdatumEnd }) as unknown as Quote
  const notice = (lastDay: string) => (
    <appContexts.devices value={{ stockDeviceLibrary: [] } as never}>
      <ShortLinesNotice quote={quote(lastDay)} />
    </appContexts.devices>
  )
  const { rerender } = render(notice('2099-01-15'))
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual([
    'Velden 85: No longer in your register',
    'Tarn K6: Lost',
  ])
  rerender(notice('2020-01-15'))
  expect(screen.queryByRole('listitem')).toBeNull()
})
