import { hashText } from '../../../common/hashes'
import { readSourceLabel } from '../../../common/sourceLabel'

type Fields = Record<string, unknown>

/** Offshoot's makers publish no list of its events, so each is read by its words; the first that fits counts. */
const meanings: [words: RegExp, status: string][] = [
  [/cancel|abort|stopped/, 'cancelled'],
  [/mismatch|checksum.?(error|fail)|verif\w*.?(error|fail|issue)|issue|warning/, 'verification-issue'],
  [/fail|error/, 'failed'],
  // A finished file or drive is not the end: other files follow, or the reading back.
  [/file|destination|target|drive|copy\w*.?(complete|finish|done)/, 'copying'],
  [/complete|finish|success|done/, 'completed'],
  [/verif/, 'verifying'],
  [/start|begin|progress|copy|transfer/, 'copying'],
  [/queue|add|wait/, 'pending'],
]
const starts = /^(?!.*(verif|file|destination|target|drive)).*(start|begin|queue)/

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const plainName = (name: string) => name.toLowerCase().replace(/[^a-z]/g, '')

/** Finds fields however their names are written: "bytes_copied" is also "bytesCopied". */
function reader(...sources: unknown[]) {
  const found = new Map<string, unknown>()
  for (const source of sources) {
    if (isFields(source)) {
      for (const [name, value] of Object.entries(source)) {
        if (!found.has(plainName(name))) found.set(plainName(name), value)
      }
    }
  }
  return (...names: string[]) => names.map((name) => found.get(name)).find((value) => value !== undefined)
}

/** The database takes neither zeros nor half a character, which cutting may leave too. */
const text = (value: unknown, most: number) =>
  typeof value === 'string'
    ? value
        .slice(0, most)
        .replaceAll('\0', '')
        .replace(/\p{Surrogate}/gu, '')
    : ''
const texts = (value: unknown) =>
  (Array.isArray(value) ? value : [value])
    .map((entry) => text(entry, 1000))
    .filter(Boolean)
    .slice(0, 20)
const bytes = (value: unknown) => {
  const number = Number(value ?? Number.NaN)
  return Number.isSafeInteger(Math.round(number)) && number >= 0 ? Math.round(number) : undefined
}

/** An event as a row of `offshoot_events`; null for tries of the connection, and for cards that aren't ours. */
export async function readOffshootEvent(event: unknown) {
  if (!isFields(event)) return null
  const type = text(event.type, 200)
  const card = readSourceLabel(text(event.session_label, 1000))
  if (type === 'test_connection' || !type || !card) return null
  const read = reader(event, event.data)
  const words = type.toLowerCase()
  const status = meanings.find(([known]) => known.test(words))?.[1] ?? null
  const issue = text(read('error', 'message', 'reason'), 1000)
  const isBad = status === 'failed' || status === 'verification-issue'
  const destinations = texts(read('destinations', 'destination', 'destinationpaths', 'targets'))
  const source = text(read('source', 'sourcepath'), 1000)
  const occurredAt = Date.parse(text(event.occurred_at, 40))
  return {
    id: /^[\w-]{8,64}$/.test(text(event.id, 65)) ? event.id : await hashText(JSON.stringify(event)),
    type,
    session_id: card.sessionId,
    card_label: card.cardLabel.slice(0, 200),
    kind: card.kind,
    status,
    is_start: status !== null && !isBad && starts.test(words),
    details: {
      bytesCopied: bytes(read('bytescopied', 'copiedbytes', 'bytestransferred')),
      totalBytes: bytes(read('totalbytes', 'bytestotal', 'size')),
      ...(source && { source }),
      ...(destinations.length && { destinations }),
      // Without `details`, which would name the one drive that it is about: all others would count as whole.
      ...(isBad && {
        issues: [{ kind: issue || type, path: text(read('path', 'file'), 1000) || card.cardLabel }],
      }),
    },
    occurred_at: new Date(Number.isNaN(occurredAt) ? Date.now() : occurredAt).toISOString(),
  }
}
