import { postToEdgeFunction } from '@/data/auth'
import { translatePlural } from '@/i18n'
import { isRecord } from '@/shared/utils/plain'

export const personalDataFileName = 'kelvora-data-export.json'

/** Answers null for an encrypted record whose key is missing. */
type OpenRecord = (data: unknown) => Promise<{ value: unknown } | null>

interface PersonalDataPorts {
  post?: (path: string) => Promise<unknown>
  open: OpenRecord
}

/** So many are decrypted at once. */
const sliceSize = 200

/**
 * Sensitive records lie encrypted on the server, in this table alone. Others hold encrypted keys, which are no business of
 * a file that people pass on.
 */
const recordTable = 'sync_entities'

/** Puts the contents in place of their encrypted form, and counts those that stay encrypted. */
async function openRecords(data: unknown, open: OpenRecord) {
  const tables = isRecord(data) && isRecord(data.tables) ? data.tables : {}
  const rows = tables[recordTable]
  if (!isRecord(data) || !Array.isArray(rows)) return { data, locked: 0 }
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

export const lockedRecordsText = (count: number): string =>
  translatePlural('settings.yourData.locked', count, {
    one: '{count} record in the file is encrypted. Unlock your records, and save the file again to read it.',
    other:
      '{count} records in the file are encrypted. Unlock your records, and save the file again to read them.',
  })

/** Everything that the backend keeps about the signed-in user, as a file to save, and how much of it is unreadable. */
export async function requestPersonalDataExport({ post = postToEdgeFunction, open }: PersonalDataPorts) {
  const answer = await post('/export-my-data')
  if (!answer) throw new Error('Edge function returned an empty body.')
  const { data, locked } = await openRecords(answer, open)
  const whole = locked ? { not_readable: lockedRecordsText(locked), ...(data as object) } : data
  const text = typeof whole === 'string' ? whole : JSON.stringify(whole, null, 2)
  return { blob: new Blob([text], { type: 'application/json' }), filename: personalDataFileName, locked }
}
