import { Duplex } from 'node:stream'

/** What the library for PostgreSQL takes for a socket: it leads to whatever `open` answers. */
export function createLine(open: () => Promise<Duplex>) {
  let other: Duplex | undefined
  const line = new Duplex({
    read: () => void other?.resume(),
    write: (part, _, done) => void other?.write(part, done),
    final(done) {
      other?.end()
      done()
    },
    destroy(error, done) {
      other?.destroy()
      done(error)
    },
  })
  return Object.assign(line, {
    connect() {
      open()
        .then((opened) => {
          other = opened
          opened.on('data', (part) => {
            if (!line.push(part)) opened.pause()
          })
          opened.on('error', (error) => line.destroy(error))
          opened.on('close', () => line.destroy())
          line.emit('connect')
        })
        .catch((error: Error) => line.destroy(error))
    },
    setNoDelay() {},
    ref() {},
    unref() {},
  })
}
