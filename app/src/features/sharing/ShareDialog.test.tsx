import { act, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import type { Project } from '@/types'
import { ShareDialog } from './ShareDialog'

it('closes once the project has left the device, as after “Leave project”', async () => {
  const project = { id: 'p', name: 'Kaltes Ufer', categories: [], temporaryGear: [] } as Project
  replaceAppState({ ...getAppState(), projects: [project] })
  const handleClose = vi.fn()
  render(
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
      <ShareDialog projectId="p" onGo={() => {}} onClose={handleClose} />
    </appContexts.auth>,
  )
  expect(screen.getByRole('dialog', { name: 'Share Kaltes Ufer' })).toBeVisible()
  expect(handleClose).not.toHaveBeenCalled()
  act(() => replaceAppState({ ...getAppState(), projects: [] }))
  expect(handleClose).toHaveBeenCalledOnce()
  expect(screen.queryByRole('dialog')).toBeNull()
})
