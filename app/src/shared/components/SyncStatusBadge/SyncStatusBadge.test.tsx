import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { syncEngineState } from '@/data/sync'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { SyncStatusBadge } from './SyncStatusBadge'

it('tells a server that is down from a device without a network', () => {
  Object.assign(syncEngineState, { currentUserUid: 'mira', lastSyncError: { kind: 'transient' } })
  updatePublicStatus()
  render(<SyncStatusBadge className="" iconSize={16} />, { wrapper: MemoryRouter })
  const badge = screen.getByTestId('sync-status-badge')
  expect(badge).toHaveTextContent('Server not reachable')
  act(() => void window.dispatchEvent(new Event('offline')))
  expect(badge).toHaveTextContent('Offline')
})
