import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { addRecord } from '@/core/records'
import { usualLimits } from '@/data/analytics'
import { sharedProjects } from '@/data/records/sharedProjects'
import type { Production } from '../useProductions'
import { Totals } from './Totals'

it.each([
  ['owner', false],
  ['editor', true],
] as const)(
  'says to the %s of a production whether the books of somebody else are missing',
  (role, isMissing) => {
    const project = createProject({ name: 'Kaltes Ufer' })
    addRecord(sharedProjects, {
      id: project.id,
      ownerUid: 'mira',
      role,
      canViewBudget: true,
      canViewAllContracts: false,
    })
    const production: Production = {
      project,
      stage: 'shooting',
      day: '2027-01-02',
      seesBudget: true,
      budget: 1000,
      spent: 0,
      late: [],
      state: { level: 'calm' },
    }
    const counted = [production]
    render(<Totals productions={counted} otherBills={[]} counted={counted} limits={usualLimits} />)
    expect(screen.queryAllByText(/is missing here/)).toHaveLength(isMissing ? 1 : 0)
  },
)
