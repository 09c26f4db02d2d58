/*
 * Runs the hook against a client that keeps its one row in `holder`: `rpc` hands it to the asking
 * session if it is free or taken over, and `delete` empties it only for the session that has it.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { expect, it } from 'vitest'
import type { BackendClient } from '@/data/backendClient'
import { useSessionLock } from './useSessionLock'

it('shows who has a paper open, takes it over and leaves it with the page', async () => {
  let holder: string | null = 'phone'
  const client = {
    rpc: async (_: string, given: { p_session_id: string; p_takes_over: boolean }) => {
      if (!holder || given.p_takes_over) holder = given.p_session_id
      return { data: { session_id: holder, device_label: 'Chrome on Android', opened_at: '2026-03-01' } }
    },
    from: () => ({
      delete: () => ({
        eq: async (_: string, session: string) => {
          if (session === holder) holder = null
        },
      }),
    }),
  } as unknown as BackendClient
  // StrictMode runs effects twice on mounting, so the lock has to start again after a release.
  const { result, unmount } = renderHook(() => useSessionLock('invoice', 'i', client), {
    wrapper: StrictMode,
  })
  await waitFor(() => expect(result.current.lockState).toBe('foreign'))
  expect(result.current).toMatchObject({
    isLockHolder: false,
    entityLabel: 'Invoice',
    foreignLock: { deviceLabel: 'Chrome on Android' },
  })
  await act(() => result.current.takeOver())
  expect([result.current.isLockHolder, holder]).toEqual([true, result.current.sessionId])
  unmount()
  // The cleanup doesn't wait for `release`, so the row is empty only some time after unmounting.
  await waitFor(() => expect(holder).toBeNull())
})
