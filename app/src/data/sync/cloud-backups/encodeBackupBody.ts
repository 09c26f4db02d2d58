import { compressJson, decompressText } from '@/data/persistence'

interface BackupBody {
  extension: '.json.gz' | '.json'
  contentType: string
  body: Blob
}

export async function encodeBackupBody(content: object): Promise<BackupBody> {
  if (typeof CompressionStream === 'undefined')
    return { extension: '.json', contentType: 'application/json', body: new Blob([JSON.stringify(content)]) }
  return { extension: '.json.gz', contentType: 'application/gzip', body: await compressJson(content) }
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
