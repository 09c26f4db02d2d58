import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { syncEngineState } from '@/data/sync'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { toastStore } from '@/shared/services/showToast'
import { SyncStatusBadge } from './SyncStatusBadge'

const explanation = () => toastStore.getState().at(-1)?.message

it('tells a server that is down from a device without a network', async () => {
  Object.assign(syncEngineState, { currentUserUid: 'mira', lastSyncError: { kind: 'transient' } })
  updatePublicStatus()
  render(<SyncStatusBadge className="" iconSize={16} />, { wrapper: MemoryRouter })
  const badge = screen.getByTestId('sync-status-badge')
  expect(badge).toHaveTextContent('Server not reachable')
  act(() => badge.click())
  await vi.waitFor(() => expect(explanation()).toMatch(/^Server not reachable\. All/))
  act(() => void window.dispatchEvent(new Event('offline')))
  expect(badge).toHaveTextContent('Offline')
  act(() => badge.click())
  await vi.waitFor(() => expect(explanation()).toMatch(/^No connection\. All/))
})

it.each([
  ['Version/18.5 Mobile/15E148 Safari/604.1', /^Safari deletes/],
  ['Chrome/140.0.0.0 Safari/537.36', /^Saved on this device/],
])('says without an account how safe work is in "%s"', async (userAgent, text) => {
  Object.assign(syncEngineState, { currentUserUid: null, lastSyncError: null })
  window.dispatchEvent(new Event('online'))
  updatePublicStatus()
  vi.stubGlobal('navigator', { userAgent, onLine: true, storage: { persist: vi.fn() } })
  render(<SyncStatusBadge className="" iconSize={16} />, { wrapper: MemoryRouter })
  act(() => screen.getByTestId('sync-status-badge').click())
  await vi.waitFor(() => expect(explanation()).toMatch(text))
})
