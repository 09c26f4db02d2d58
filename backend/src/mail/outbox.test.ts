import { createServer } from 'node:net'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startTestServer } from '../../test/startTestServer'
import { createSender, putMail } from './outbox'

/** As much of a mail server as it takes to hand over a mail; it refuses one recipient. */
const received: string[] = []
const mailServer = createServer((socket) => {
  let letter: string[] | null = null
  socket.write('220 ready\r\n')
  socket.on('data', (data) => {
    for (const line of data.toString().split('\r\n').slice(0, -1)) {
      if (letter && line !== '.') letter.push(line)
      else if (letter) {
        received.push(letter.join('\n'))
        letter = null
        socket.write('250 taken\r\n')
      } else if (/^data/i.test(line)) {
        letter = []
        socket.write('354 go on\r\n')
      } else socket.write(line.includes('full@') ? '452 mailbox full\r\n' : '250 fine\r\n')
    }
  })
})

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
  await new Promise<void>((resolve) => mailServer.listen(0, '127.0.0.1', resolve))
})
afterAll(async () => {
  mailServer.close()
  await server.stop()
})

test('sends what waits once, and tries again later what the mail server refused', async () => {
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { port } = mailServer.address() as { port: number }
  const send = createSender(`smtp://127.0.0.1:${port}`, 'https://kelvora.test')
  const { database } = await server.openDatabase()
  await database.transaction(async (query) => {
    await putMail(query, 'ada@example.org', 'passwordChanged', 'de')
    await putMail(query, 'full@example.org', 'passwordChanged', 'en')
  })
  expect(await send(database)).toEqual({ sent: 1, failed: 1 })
  expect(received).toEqual([expect.stringContaining('To: ada@example.org')])
  expect(complaint).toHaveBeenCalledOnce()
  expect(await send(database)).toEqual({ sent: 0, failed: 0 })
  await database.transaction((query) =>
    query("update private.mails set next_try_at = now() - interval '1 s'"),
  )
  expect(await send(database)).toEqual({ sent: 0, failed: 1 })
})
