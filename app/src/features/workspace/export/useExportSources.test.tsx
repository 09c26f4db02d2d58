import { renderHook } from '@testing-library/react'
import type { PropsWithChildren } from 'react'
import { expect, it } from 'vitest'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import type { Project } from '@/types'
import { useExportSources } from './useExportSources'

it('says in a table what was canceled', () => {
  const wrapper = ({ children }: PropsWithChildren) => (
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>{children}</appContexts.auth>
  )
  const { result } = renderHook(() => useExportSources(), { wrapper })
  const items = [{ id: 'i', name: 'Crane', quantity: 1, status: 'canceled' as const, notes: 'too tall' }]
  const project = { id: 'p', name: '', categories: [{ id: 'c', name: 'Grip', items }], temporaryGear: [] }
  const { categories } = result.current.forTable(project as Project)
  expect(categories[0]?.items[0]?.notes).toBe('Canceled, too tall')
})
