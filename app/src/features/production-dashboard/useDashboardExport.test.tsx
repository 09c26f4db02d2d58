import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { createProject } from '@/core/projects'
import { loadRecords } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { appContexts } from '@/shared/contexts/appContexts'
import type { Project } from '@/types'
import { useDashboardExport } from './useDashboardExport'
import { useProjectFigures } from './useProjectFigures'

const exportPdf = vi.hoisted(() => vi.fn())
vi.mock('@/shared/hooks/documents/useDocumentExport', () => ({
  useDocumentExport: () => ({ progress: null, exportPdf }),
}))

const production = (name: string, _sourceLabel: string, customRate: number): Project => {
  const assignment = { id: name, type: 'rental' as const, quantity: 1, _sourceLabel, customRate }
  const item = { id: name, name: 'Crane', quantity: 1, providerAssignments: [assignment] }
  return createProject({ name, categories: [{ id: name, name: 'Grip', items: [item] }] })
}

it('prints what one production rents, and nothing of the others', async () => {
  await loadRecords(expenses)
  await loadRecords(invoices)
  const projects = [production('Nordkap', 'Kranich', 300), production('Secret', 'Halde', 900)]
  const [project] = projects
  const { result } = renderHook(() => useDashboardExport(project, useProjectFigures(project, projects)), {
    wrapper: ({ children }) => <appContexts.auth value={{ auth: {} } as never}>{children}</appContexts.auth>,
  })
  await waitFor(() => expect(result.current).toBeTruthy())
  result.current.exportDashboard()
  const [, { summary }] = exportPdf.mock.lastCall ?? []
  expect(summary).toMatchObject({ totalSpend: 300, topHouses: [{ name: 'Kranich' }] })
})
