import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import type { Project } from '@/types'
import { LinkedDocuments } from './LinkedDocuments'

it('shows a picture above the page that names it, and not in another tab', async () => {
  const openTab = vi.spyOn(window, 'open').mockReturnValue(null)
  const permit = { id: 'd', kind: 'file', file_name: 'Permit', file_type: 'image/png', file_path: 'd.png' }
  const project = { id: 'p', name: 'P', categories: [], temporaryGear: [], documents: [permit] }
  replaceAppState({ ...getAppState(), projects: [project as unknown as Project] })
  render(
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
      <LinkedDocuments projectId="p" documentIds={['d']} onChange={() => {}} />
    </appContexts.auth>,
    { wrapper: MemoryRouter },
  )
  fireEvent.click(screen.getByRole('button', { name: 'Permit' }))
  expect(await screen.findByRole('dialog', { name: 'Permit' })).toBeVisible()
  expect(openTab).not.toHaveBeenCalled()
})
