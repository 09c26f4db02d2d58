import { compressJson, decompressText } from '@/data/persistence'

type Extension = '.json.gz' | '.json'

/** How names of backups end that this browser writes. */
export const backupExtension = (): Extension =>
  typeof CompressionStream === 'undefined' ? '.json' : '.json.gz'

interface BackupBody {
  extension: Extension
  contentType: string
  body: Blob
}

export async function encodeBackupBody(content: object): Promise<BackupBody> {
  const extension = backupExtension()
  if (extension === '.json')
    return { extension, contentType: 'application/json', body: new Blob([JSON.stringify(content)]) }
  return { extension, contentType: 'application/gzip', body: await compressJson(content) }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw new Error('Downloaded backup is not valid JSON')
  }
}

export async function decodeBackupBody(
  name: string,
  body: Blob,
): Promise<Record<string, unknown> & { type: string }> {
  const content = parse(await (name.endsWith('.gz') ? decompressText(body) : body.text()))
  if (typeof content !== 'object' || content === null || Array.isArray(content))
    throw new Error('Downloaded backup is not a valid object')
  if (typeof (content as { type?: unknown }).type !== 'string')
    throw new Error('Downloaded backup missing required field: type')
  return content as Record<string, unknown> & { type: string }
}
