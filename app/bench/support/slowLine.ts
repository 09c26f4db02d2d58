import { type AddressInfo, connect, createServer, type Socket } from 'node:net'

interface Line {
  /** In each direction, shared by all connections. */
  megabits: number
  /** To the server and back, in milliseconds. */
  roundTrip: number
}

/** In bytes, for one connection: a large file leaves room for the others. */
const largestQueue = 64_000

const runAt = (at: number, run: () => void) => setTimeout(run, Math.max(0, at - performance.now()))

/** One way of the line. Answers how to send what one socket says to another. */
function createDirection({ megabits, roundTrip }: Line) {
  const bytesPerMs = (megabits * 1_000_000) / 8 / 1000
  let isFreeAt = 0
  return (from: Socket, to: Socket) => {
    // A new connection first goes there and back.
    const opensAt = performance.now() + roundTrip
    // Timers may fire out of order: each hands over what is next.
    const onTheWay: (() => void)[] = []
    const handOver = (run: () => void) => {
      onTheWay.push(run)
      runAt(Math.max(isFreeAt, opensAt) + roundTrip / 2, () => onTheWay.shift()?.())
    }
    let waiting = 0
    from.on('data', (content) => {
      isFreeAt = Math.max(isFreeAt, performance.now()) + content.length / bytesPerMs
      waiting += content.length
      if (waiting > largestQueue) from.pause()
      runAt(isFreeAt, () => {
        waiting -= content.length
        if (waiting <= largestQueue) from.resume()
      })
      handOver(() => to.write(content))
    })
    from.on('end', () => handOver(() => to.end()))
    from.on('error', () => to.destroy())
  }
}

/** Stands between a browser and a server like a phone's line; answers its address and how to cut it. */
export async function openSlowLine(serverAddress: string, line: Line) {
  const sendUp = createDirection(line)
  const sendDown = createDirection(line)
  const sockets = new Set<Socket>()
  const server = createServer((browser) => {
    const backend = connect(Number(new URL(serverAddress).port), '127.0.0.1')
    for (const socket of [browser, backend]) sockets.add(socket.on('close', () => sockets.delete(socket)))
    sendUp(browser, backend)
    sendDown(backend, browser)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    cut() {
      server.close()
      for (const socket of sockets) socket.destroy()
    },
  }
}
