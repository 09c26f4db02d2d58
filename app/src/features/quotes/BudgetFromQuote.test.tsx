import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { addRecord } from '@/core/records'
import type { Quote } from '@/data/records/customerQuotes'
import { sharedProjects } from '@/data/records/sharedProjects'
import { BudgetFromQuote } from './BudgetFromQuote'

it.each([
  ['owner', 1],
  ['editor', 0],
] as const)('lets nobody but the owner of a job plan with their own quote (%s)', (role, count) => {
  const { id } = createProject({ isSoldByOwner: true })
  const access = { ownerUid: 'mira', canViewBudget: true, canViewAllContracts: false }
  addRecord(sharedProjects, { id, role, ...access })
  const quote = { id: 'q', projectId: id, crewLines: [{ id: 'c', role: 'Gaffer', dayRate: 520, days: 3 }] }
  render(<BudgetFromQuote projectId={id} quotes={[quote as Quote]} />)
  expect(screen.queryAllByRole('button', { name: 'Take the budget from the quote' })).toHaveLength(count)
})
