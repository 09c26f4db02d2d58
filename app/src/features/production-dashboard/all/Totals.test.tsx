import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { addRecord } from '@/core/records'
import { usualLimits } from '@/data/analytics'
import { sharedProjects } from '@/data/records/sharedProjects'
import type { Production } from '../useProductions'
import { chooseCounted } from './chooseCounted'
import { Totals } from './Totals'

const running = (name: string, budget: number, spent: number): Production => ({
  project: createProject({ name }),
  stage: 'shooting',
  day: '2027-01-02',
  seesBudget: true,
  budget,
  spent,
  late: [],
  state: { level: 'calm' },
})

const show = (...productions: Production[]) =>
  render(
    <Totals productions={productions} otherBills={[]} {...chooseCounted(productions)} limits={usualLimits} />,
  )

it.each([
  ['owner', false],
  ['editor', true],
] as const)(
  'says to the %s of a production whether the books of somebody else are missing',
  (role, isMissing) => {
    const production = running('Kaltes Ufer', 1000, 0)
    addRecord(sharedProjects, {
      id: production.project.id,
      ownerUid: 'mira',
      role,
      canViewBudget: true,
      canViewAllContracts: false,
    })
    show(production)
    expect(screen.queryAllByText(/is missing here/)).toHaveLength(isMissing ? 1 : 0)
  },
)

it('uses up no budget with what a production without one has cost', () => {
  show(running('Kaltes Ufer', 10_000, 5000), running('Volta', 0, 8000))
  expect(screen.getByText(/5,000 € of 10,000 € spent, 50%/)).toHaveTextContent(/another 8,000 €/)
})
