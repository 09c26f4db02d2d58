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

it.each([
  ['user', 'Enter a price for at least one item, or 0 if you lend it for free.', 1],
  ['public', 'Enter a price for at least one item.', 0],
])(
  'sends a quote of nothing to connections alone, once somebody says so: %s',
  async (source, fault, sent) => {
    const answer = async () => ({ error: new Error('offline') }) as never
    const method = source === 'public' ? 'sendPublicQuote' : 'sendGearRequestQuote'
    const sendQuote = vi.spyOn(gearRequestService, method).mockClear().mockImplementation(answer)
    const request = {
      id: 'r',
      version: 1,
      status: 'requested',
      owner_user_id: 'ida',
      source,
      gear_request_items: [{ id: 'camera', item_label: 'Tarn K6', quantity: 1 }],
      requested_items: [{ id: 'camera', label: 'Tarn K6', quantity: 1 }],
    }
    const auth = { user: { displayName: 'Ida' }, actions: {} }
    render(
      <appContexts.auth value={{ auth } as unknown as AuthSlice}>
        <QuoteDialog request={request as unknown as GearRequest} onClose={vi.fn()} />
      </appContexts.auth>,
    )
    const send = screen.getByRole('button', { name: 'Send quote' })
    fireEvent.click(send)
    expect(await screen.findByText(fault)).toBeInTheDocument()
    fireEvent.change(screen.getByLabelText('Tarn K6'), { target: { value: '0' } })
    await act(async () => fireEvent.click(send))
    expect(sendQuote).toHaveBeenCalledTimes(sent)
  },
)

it.each([
  [0, []],
  [90, ['Mark invoiced']],
])('has nothing to bill once gear is back that was lent for %s a day', (final_daily_rate, steps) => {
  const item = { id: 'camera', quantity: 1, final_daily_rate, total_price: final_daily_rate }
  const back = {
    id: 'r',
    status: 'returned',
    owner_user_id: 'ivo',
    requested_items: [],
    gear_request_items: [item],
  }
  const { result } = renderHook(() => useRequestActions(back as unknown as GearRequest, 'ivo'))
  expect(result.current.actions.map(({ label }) => label)).toEqual(steps)
})
