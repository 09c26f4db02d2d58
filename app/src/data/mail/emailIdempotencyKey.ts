import { hashText } from '@common/hashes'

/** The same document to the same people has the same key; letters of different stages stay apart. */
export async function emailIdempotencyKey(
  id: string,
  recipients: readonly string[],
  stage?: number | null,
): Promise<string> {
  const people = recipients.map((recipient) => recipient.toLowerCase()).sort()
  const key = `${id}|${people.join(',')}${Number.isFinite(stage) ? `|s${stage}` : ''}`
  return globalThis.crypto?.subtle ? hashText(key) : key
}
