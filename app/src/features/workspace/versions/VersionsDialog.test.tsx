import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import VersionsDialog from './VersionsDialog'

it('shows the version that was kept last, also where its number is below an earlier one', () => {
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const kept = (version: number, createdAt: string) => ({
    id: `v${version}`,
    version,
    createdAt,
    snapshot: {},
  })
  updateProject(id, (project) => ({
    ...project,
    version: 4,
    versionHistory: [kept(7, '2027-01-01T08:00:00Z'), kept(3, '2027-01-02T08:00:00Z')],
  }))
  render(
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
      <VersionsDialog projectId={id} onClose={() => {}} />
    </appContexts.auth>,
  )
  expect(screen.getByRole('combobox', { name: 'Version' }).textContent).toContain('Version 3')
})
