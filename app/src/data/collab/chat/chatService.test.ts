import { expect, it } from 'vitest'
import { createChatService } from './chatService'

/** The row of a project, which takes a seed only once, or none at all. */
function createServer({ refuses = false } = {}) {
  const row = { chat_seed: null as string | null }
  const client = {
    from: () => ({
      select: () => ({ eq: () => ({ maybeSingle: async () => ({ data: { ...row }, error: null }) }) }),
    }),
    rpc: async (_name: string, { seed }: { seed: string }) => {
      if (!refuses) row.chat_seed ??= seed
      return { error: null }
    },
  }
  return async () => client as never
}

it('lets two devices that begin at once read each other', async () => {
  const server = createServer()
  const one = createChatService(server)
  const other = createChatService(server)
  const text = 'Ölfilter für A Cam 🎥 '.repeat(800)
  const [sealed, again] = await Promise.all([
    one.encryptChatMessage(text, 'p1'),
    other.encryptChatMessage(text, 'p1'),
  ])
  expect(sealed).not.toBe(again)
  expect(await other.decryptChatMessage(sealed, 'p1')).toBe(text)
  expect(await one.decryptChatMessage(again, 'p1')).toBe(text)
  expect(await one.decryptChatMessage(`${sealed.slice(0, -8)}AAAAAAA=`, 'p1')).toBeNull()
  expect(await one.decryptChatMessage('written in the clear', 'p1')).toBe('written in the clear')
})

it('encrypts nothing with a seed that the server has not kept', async () => {
  const service = createChatService(createServer({ refuses: true }))
  await expect(service.encryptChatMessage('Hello', 'p1')).rejects.toThrow('Failed to establish chat seed')
})
