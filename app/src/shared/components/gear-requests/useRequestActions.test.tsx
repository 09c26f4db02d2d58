import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { GearRequest } from '@/data/gear-requests'
import { useRequestActions } from './useRequestActions'

it('closes what declines a request once the other side has accepted its quote', () => {
  const quoted = { id: 'r', version: 3, status: 'quoted', owner_user_id: 'ivo', requested_items: [] }
  const { result, rerender } = renderHook(
    (request) => useRequestActions(request as unknown as GearRequest, 'ivo'),
    { initialProps: quoted },
  )
  act(() => result.current.actions.find(({ id }) => id === 'decline')?.run?.())
  expect(result.current.dialog).toBeTruthy()
  rerender({ ...quoted, version: 4, status: 'confirmed' })
  expect(result.current.dialog).toBeFalsy()
})
