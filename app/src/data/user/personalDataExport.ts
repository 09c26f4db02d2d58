import { postToEdgeFunction } from '@/data/auth'
import { createArchive } from '@/shared/utils/io/createArchive'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { isRecord } from '@/shared/utils/plain'
import { workSideBySide } from '@/shared/utils/workSideBySide'
import { fetchOwnFile, type OwnFile } from './fetchOwnFile'
import { explainArchive, lockedRecordsText } from './personalDataTexts'

/** Answers null for an encrypted record whose key is missing. */
type OpenRecord = (data: unknown) => Promise<{ value: unknown } | null>

interface PersonalDataPorts {
  post?: (path: string, options: { signal?: AbortSignal }) => Promise<unknown>
  fetchFile?: typeof fetchOwnFile
  open: OpenRecord
  signal?: AbortSignal
  /** Gets how many of the files are there, and how many there will be. */
  onProgress?: (done: number, total: number) => void
}

interface MailRow {
  owner_id: string
  id: string
  files?: { name: string }[]
}

/** How many records are decrypted at once. */
const sliceSize = 200
const fetchedAtOnce = 4

/**
 * Sensitive records lie encrypted on the server, in this table alone. Others hold encrypted keys, which are no business of
 * a file that people pass on.
 */
const recordTable = 'sync_entities'

/** Puts the contents in place of their encrypted form, and counts those that stay encrypted. */
async function openRecords(data: Record<string, unknown>, open: OpenRecord) {
  const tables = isRecord(data.tables) ? data.tables : {}
  const rows = tables[recordTable]
  if (!Array.isArray(rows)) return { data, locked: 0 }
  const opened: unknown[] = []
  let locked = 0
  for (let start = 0; start < rows.length; start += sliceSize) {
    const slice = rows.slice(start, start + sliceSize).map(async (row) => {
      const found = await open(row?.data)
      if (!found) locked += 1
      return found && isRecord(row) ? { ...row, data: found.value } : row
    })
    opened.push(...(await Promise.all(slice)))
  }
  return { data: { ...data, tables: { ...tables, [recordTable]: opened } }, locked }
}

/** Mailed files are stored under their place in their mail, which knows their names. */
function namesOfMailedFiles({ tables }: Record<string, unknown>): Map<string, string> {
  const mails = isRecord(tables) && Array.isArray(tables.einvoice_mails) ? tables.einvoice_mails : []
  return new Map(
    mails.flatMap(({ owner_id, id, files = [] }: MailRow) =>
      files.map(({ name }, index) => [`${owner_id}/${id}/${index}`, name] as const),
    ),
  )
}

/**
 * Every system takes such names, and none leads out of the folder into which somebody unpacks them. Two that differ on the
 * server alone, such as by a capital, don't take each other's place there.
 */
function pathInArchive({ bucket, name }: OwnFile, taken: Set<string>, mailed: Map<string, string>) {
  const places = name.split('/')
  const called = bucket === 'einvoice-mails' && mailed.get(name)
  if (called) places.splice(-1, 1, called)
  const parts = ['assets', bucket, ...places].map((part) => toSafeFileName(part))
  const folder = parts.slice(0, -1).join('/')
  let path = parts.join('/')
  for (let count = 2; taken.has(path.toLowerCase()); count++) path = `${folder}/${count} ${parts.at(-1)}`
  taken.add(path.toLowerCase())
  return path
}

/**
 * Everything that the server keeps about the signed-in person, with their files, as one archive that explains itself; and
 * how much of it is encrypted or missing.
 */
export async function requestPersonalDataExport({
  post = postToEdgeFunction,
  fetchFile = fetchOwnFile,
  open,
  signal,
  onProgress,
}: PersonalDataPorts) {
  const answer = await post('/export-my-data', { signal })
  if (!isRecord(answer)) throw new Error('Edge function returned an empty body.')
  const { data, locked } = await openRecords(answer, open)

  const archive = createArchive()
  const files: OwnFile[] = Array.isArray(data.files) ? data.files : []
  const paths = new Map<OwnFile, string>()
  const taken = new Set<string>()
  const mailed = namesOfMailedFiles(data)
  let done = 0
  onProgress?.(done, files.length)
  await workSideBySide(files, fetchedAtOnce, async (file) => {
    const content = await fetchFile(file, signal)
    signal?.throwIfAborted()
    if (content) {
      const path = pathInArchive(file, taken, mailed)
      await archive.addFile(path, content)
      paths.set(file, path)
    }
    onProgress?.(++done, files.length)
  })

  const missing = files.length - paths.size
  const whole = {
    ...(locked && { not_readable: lockedRecordsText(locked) }),
    ...data,
    files: files.map((file) => ({ ...file, archive_path: paths.get(file) ?? null })),
  }
  const write = (name: string, text: string) => archive.add(name, new TextEncoder().encode(text))
  write('README.md', explainArchive({ locked, missing }))
  write('data.json', JSON.stringify(whole, null, 2))
  signal?.throwIfAborted()
  return { blob: archive.finish(), locked, missing }
}
