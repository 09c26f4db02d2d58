import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { getAppState, replaceAppState } from '@/core/state'
import type { SharedProject } from '@/data/records/sharedProjects'
import { CrewTerms } from './CrewTerms'

it.each([true, false])('asks for a day rate only where the others get it', (canViewBudget) => {
  const member = { id: 'n', name: 'Nuri' }
  const project = createProject({ crew: [member] })
  const access = { id: project.id, role: 'editor', canViewBudget } as SharedProject
  replaceAppState({ ...getAppState(), sharedProjects: [access] })
  render(<CrewTerms project={project} member={member} />)
  expect(screen.queryAllByLabelText('Day rate')).toHaveLength(canViewBudget ? 1 : 0)
})
