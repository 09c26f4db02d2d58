import { act, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { GearRequest } from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { QuoteDialog } from './QuoteDialog'
import { useRequestActions } from './useRequestActions'

vi.mock('./useFreeForRequest', () => ({ useFreeForRequest: () => () => null }))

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

it.each([
  ['ivo', 'quote', 'cancelled', 'Ben has withdrawn this'],
  ['ivo', 'quote', 'declined', 'Declined'],
  ['ben', 'counter', 'declined', 'Ivo has declined this'],
  ['ben', 'counter', 'cancelled', 'Canceled'],
])('tells %s in the middle of a %s who has ended the request: %s', (uid, step, status, title) => {
  const quoted = {
    id: 'r',
    version: 3,
    status: uid === 'ivo' ? 'requested' : 'quoted',
    owner_user_id: 'ivo',
    owner_name: 'Ivo',
    requester_name: 'Ben',
    requested_items: [],
  }
  const { result, rerender } = renderHook(
    (request) => useRequestActions(request as unknown as GearRequest, uid),
    { initialProps: quoted },
  )
  act(() => result.current.actions.find(({ id }) => id === step)?.run?.())
  rerender({ ...quoted, version: 4, status })
  render(result.current.dialog)
  expect(screen.getByRole('heading', { name: title })).toBeInTheDocument()
})

it('asks who quotes before a stranger reads an address in the place of their name', async () => {
  const asked = { id: 'r', version: 1, status: 'requested', source: 'public', owner_user_id: 'ida' }
  const request = { ...asked, requested_items: [{ id: 'lens', label: 'Velden 50', quantity: 1 }] }
  const told: string[] = []
  const updateProfile = async ({ displayName = '' }) => void told.push(displayName)
  vi.spyOn(gearRequestService, 'sendPublicQuote').mockImplementation(async () => {
    told.push('quote')
    return { error: new Error('offline') } as never
  })
  const auth = { user: { email: 'ida-5c3@example.org' }, actions: { updateProfile } }
  render(
    <appContexts.auth value={{ auth } as unknown as AuthSlice}>
      <QuoteDialog request={request as unknown as GearRequest} onClose={vi.fn()} />
    </appContexts.auth>,
  )
  fireEvent.change(screen.getByLabelText('Velden 50'), { target: { value: '90' } })
  fireEvent.change(screen.getByLabelText('Your name'), { target: { value: 'Ida Holm' } })
  fireEvent.click(screen.getByRole('button', { name: 'Send quote' }))
  await vi.waitFor(() => expect(told).toEqual(['Ida Holm', 'quote']))
})
