/*
 * Checks which fields of CrewTerms depend on the access to a project. The cases store a project,
 * then an access entry for its id, and count the fields that are rendered.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { getAppState, replaceAppState } from '@/core/state'
import type { SharedProject } from '@/data/records/sharedProjects'
import { CrewTerms } from './CrewTerms'

// The queryAll form returns an empty list instead of throwing, so one assertion covers both cases.
it.each([true, false])('asks for a day rate only where the others get it', (canViewBudget) => {
  const member = { id: 'n', name: 'Nuri' }
  const project = createProject({ crew: [member] })
  const access = { id: project.id, role: 'editor', canViewBudget } as SharedProject
  // Runs after createProject and spreads the current state, so the project just created stays in
  // it.
  replaceAppState({ ...getAppState(), sharedProjects: [access] })
  render(<CrewTerms project={project} member={member} />)
  expect(screen.queryAllByLabelText('Day rate')).toHaveLength(canViewBudget ? 1 : 0)
})

// Both roles may see the budget here, which leaves the role as the only difference.
it.each([
  ['owner', 1],
  ['editor', 0],
] as const)('offers “My own work” to an %s in %i places', (role, count) => {
  const member = { id: 'n', name: 'Nuri' }
  const project = createProject({ crew: [member] })
  const access = { id: project.id, role, canViewBudget: true } as SharedProject
  replaceAppState({ ...getAppState(), sharedProjects: [access] })
  render(<CrewTerms project={project} member={member} />)
  expect(screen.queryAllByRole('switch', { name: /^My own work/ })).toHaveLength(count)
})
