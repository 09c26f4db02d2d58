import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { notificationCenterService as center } from '@/data/notifications'
import type { Offload } from '@/data/records/offloads'
import type { CardWithState } from './useDayCards'
import { useSettledWarnings } from './useSettledWarnings'

it('puts away the warnings of a card as soon as it is safe, and no others', async () => {
  const cards = ['A001', 'A002'].map((id) => ({ card: { id }, standing: 'one-copy' }) as CardWithState)
  const offloads = ['A001', 'A002'].map((cardId) => ({ id: `copy of ${cardId}`, cardId }) as Offload)
  for (const { id } of offloads)
    await center.addNotification({ id: `offload_${id}_1767`, type: 'offload', title: id, message: '' })
  const unread = async () =>
    (await center.getAllNotifications()).filter(({ read }) => !read).map(({ title }) => title)

  const { rerender } = renderHook((now: CardWithState[]) => useSettledWarnings(now, offloads), {
    initialProps: cards,
  })
  expect(await unread()).toHaveLength(2)
  rerender(cards.map((one) => (one.card.id === 'A001' ? { ...one, standing: 'safe' } : one)))
  await vi.waitFor(async () => expect(await unread()).toEqual(['copy of A002']))
})
