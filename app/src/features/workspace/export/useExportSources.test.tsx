import { renderHook } from '@testing-library/react'
import type { PropsWithChildren } from 'react'
import { expect, it } from 'vitest'
import { exportGearListCsv } from '@/data/projects'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import type { GearItem, Project } from '@/types'
import { useExportSources } from './useExportSources'

function tableOf(items: Partial<GearItem>[], options?: { withPrices: boolean }) {
  const wrapper = ({ children }: PropsWithChildren) => (
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>{children}</appContexts.auth>
  )
  const { result } = renderHook(() => useExportSources(), { wrapper })
  const project = { id: 'p', name: '', categories: [{ id: 'c', name: 'Grip', items }], temporaryGear: [] }
  const table = exportGearListCsv(result.current.forTable(project as unknown as Project, options))
  return table.split('\r\n').slice(1)
}

const rented = [50, 25].map((customRate, place) => ({ id: `${place}`, type: 'rental', customRate }))

it('says in a table what was canceled', () => {
  expect(tableOf([{ id: 'i', name: 'Crane', quantity: 1, status: 'canceled', notes: 'too tall' }])).toEqual([
    'Grip,Crane,1,,,,"Canceled, too tall"',
  ])
})

it('names what suppliers ask in the table with prices alone', () => {
  const items = [
    { id: 'a', name: 'Lens', quantity: 7, provider: 'Kranich', price: 9, providerAssignments: rented },
    { id: 'b', name: 'Tape', quantity: 1, provider: 'Own' },
  ]
  expect(tableOf(items)).toEqual(['Grip,Lens,7,Kranich,,,', 'Grip,Tape,1,Own,,,'])
  expect(tableOf(items, { withPrices: true })).toEqual([
    'Grip,Lens,7,Kranich,10.71,75,',
    'Grip,Tape,1,Own,,,',
  ])
})
