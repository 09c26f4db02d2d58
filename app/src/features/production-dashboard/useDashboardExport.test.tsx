import { renderHook, waitFor } from '@testing-library/react'
import { beforeAll, expect, it, vi } from 'vitest'
import { addContact } from '@/core/contacts'
import { createProject } from '@/core/projects'
import { addRecord, loadRecords } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { sharedProjects } from '@/data/records/sharedProjects'
import { appContexts } from '@/shared/contexts/appContexts'
import type { GearItem, GearStatus, Project } from '@/types'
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

async function papersOf(project: Project, projects: readonly Project[]) {
  const { result } = renderHook(() => useDashboardExport(project, useProjectFigures(project, projects)), {
    wrapper: ({ children }) => <appContexts.auth value={{ auth: {} } as never}>{children}</appContexts.auth>,
  })
  await waitFor(() => expect(result.current).toBeTruthy())
  return result.current
}

beforeAll(async () => {
  await loadRecords(expenses)
  await loadRecords(invoices)
})

it('prints what one production rents, and nothing of the others', async () => {
  const project = production('Nordkap', 'Kranich', 300)
  const { exportDashboard } = await papersOf(project, [project, production('Secret', 'Halde', 900)])
  exportDashboard()
  const [, { summary }] = exportPdf.mock.lastCall ?? []
  expect(summary).toMatchObject({ totalSpend: 300, topHouses: [{ name: 'Kranich' }] })
})

it('prints as many items as the dashboard counts, and the numbers of the address book', async () => {
  const { id: contactId } = addContact({ name: 'Ines Kroll', phone: '0170 1', phones: ['0170 1'] })
  const item = (id: string, status: GearStatus) => ({ id, name: id, quantity: 1, status })
  const list = (id: string, ...items: GearItem[]) => ({ id, name: 'Grip', items })
  const project = createProject({
    categories: [list('a', item('dolly', 'approved'), item('crane', 'canceled'))],
    temporaryGear: [list('b', item('slider', 'needed'))],
    crew: [{ id: 'ines', contactId, name: 'Ines Kroll' }],
  })
  const { exportOverview } = await papersOf(project, [project])
  exportOverview()
  expect(exportPdf.mock.lastCall?.[1]).toMatchObject({
    gear: [{ name: 'Grip', count: 2 }],
    crew: [{ phone: '0170 1' }],
  })
})

it('says to members that the books of the owner are not in what was spent', async () => {
  const project = production('Nordkap', 'Kranich', 300)
  const isOfOthers = async () => {
    const { exportDashboard } = await papersOf(project, [project])
    exportDashboard()
    return exportPdf.mock.lastCall?.[1].summary.isOfOthers
  }
  expect(await isOfOthers()).toBe(false)
  const access = { role: 'editor', canViewBudget: true, canViewAllContracts: false } as const
  addRecord(sharedProjects, { id: project.id, ownerUid: 'ada', ...access })
  expect(await isOfOthers()).toBe(true)
})
