import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { askCollab } from '@/core/collab/askCollab'
import { cache } from '@/core/query/queryClient'
import { keepHeard } from './talk'
import { useMessages } from './useMessages'

vi.mock('@/core/collab/askCollab')

const message = (id: string, text: string) => ({
  id,
  project_id: 'p',
  user_id: 'mira',
  created_at: `2027-01-02T04:0${id}:00Z`,
  text,
})

it('shows what was read and heard last when the application is opened without a network', async () => {
  const { text: content, ...row } = message('1', 'The truck leaves at 5:40.')
  vi.mocked(askCollab).mockResolvedValueOnce([{ ...row, content }])
  const online = renderHook(() => useMessages('p'))
  await waitFor(() => expect(online.result.current.messages).toHaveLength(1))
  online.unmount()
  await keepHeard('p', [message('2', 'Gate code 4711')])

  cache.clear()
  vi.mocked(askCollab).mockRejectedValue(new TypeError('Failed to fetch'))
  const { result } = renderHook(() => useMessages('p'))
  const texts = () => result.current.messages.map(({ text }) => text)
  await waitFor(() => expect(texts()).toEqual(['The truck leaves at 5:40.', 'Gate code 4711']))
  expect(result.current.isError).toBe(false)
})
