import type { AddressInfo } from 'node:net'
import { createServer } from 'node:net'
import PostalMime from 'postal-mime'

/** As much of a mail server as it takes to hand over mails. It refuses recipients of `refused`. */
export async function startMailServer(refused = 'nobody@') {
  const received: { to: string[]; raw: string }[] = []
  const server = createServer((socket) => {
    let to: string[] = []
    let letter: string | null = null
    let waiting = ''
    socket.on('error', () => {})
    socket.write('220 ready\r\n')
    socket.on('data', (data) => {
      waiting += data.toString('latin1')
      for (;;) {
        const end = waiting.indexOf(letter === null ? '\r\n' : '\r\n.\r\n')
        if (end < 0) return
        const text = waiting.slice(0, end)
        waiting = waiting.slice(end + (letter === null ? 2 : 5))
        if (letter !== null) {
          received.push({ to, raw: text.replace(/\r\n\.\./g, '\r\n.') })
          ;[letter, to] = [null, []]
          socket.write('250 taken\r\n')
        } else if (/^data/i.test(text)) {
          letter = ''
          socket.write('354 go on\r\n')
        } else if (/^rcpt to:/i.test(text) && text.includes(refused)) socket.write('550 no such person\r\n')
        else {
          if (/^rcpt to:/i.test(text)) to.push(/<(.*)>/.exec(text)?.[1] ?? '')
          socket.write('250 fine\r\n')
        }
      }
    })
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return {
    url: `smtp://127.0.0.1:${(server.address() as AddressInfo).port}`,
    received,
    /** All mails as a mail program reads them. */
    readAll: () =>
      Promise.all(
        received.map(async ({ to, raw }) => ({
          ...(await PostalMime.parse(Buffer.from(raw, 'latin1'))),
          to,
        })),
      ),
    stop: () => server.close(),
  }
}
