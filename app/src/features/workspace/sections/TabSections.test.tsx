import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { ProjectTabSectionsContext } from '@/shared/contexts/registries'
import { TabSections } from './TabSections'

const access = { canViewBudget: false }
vi.mock('@/core/collab', async (original) => ({
  ...(await original<object>()),
  useProjectAccess: () => access,
}))

it('shows what comes back on the rental tab to whoever may not see the budget', async () => {
  const load = async () => ({ default: () => <p>Everything is back</p> })
  const section = { id: 'return', tab: 'budget', tabWithoutBudget: 'rental', order: 1, load } as const
  const rental = () => (
    <MemoryRouter>
      <ProjectTabSectionsContext value={[section]}>
        <TabSections projectId="p" tab="rental" />
      </ProjectTabSectionsContext>
    </MemoryRouter>
  )
  const { rerender } = render(rental())
  expect(await screen.findByText('Everything is back')).toBeVisible()
  access.canViewBudget = true
  rerender(rental())
  expect(screen.queryByText('Everything is back')).toBeNull()
})
