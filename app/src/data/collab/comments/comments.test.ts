import { expect, it, vi } from 'vitest'
import { sendComment } from './comments'

vi.mock('../chat/chatService', () => ({
  chatService: { encryptChatMessage: async (text: string) => text },
}))

it('tells for how long a comment has waited for a network', async () => {
  const insert = vi.fn(async (_row: object) => ({ error: null }))
  const comment = { id: 'c', projectId: 'p', placeId: 'i', placeName: 'Zoom', threadId: null, mentioned: [] }
  const client = { from: () => ({ insert }) } as unknown as Parameters<typeof sendComment>[0]
  const threeDays = 3 * 24 * 60
  await sendComment(client, { ...comment, text: 'Tomorrow?', writtenAt: Date.now() - threeDays * 60_000 })
  await sendComment(client, { ...comment, text: 'Now', writtenAt: Date.now() - 20_000 })
  expect(insert.mock.calls).toMatchObject([[{ minutes_before: threeDays }], [{ minutes_before: 0 }]])
})
