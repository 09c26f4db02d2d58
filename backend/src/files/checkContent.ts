import { paperTypeOf } from '../../../common/fileType'
import { Refusal } from '../http/refusal'
import { isHarmful } from './isHarmful'

const isPicture = (type: string) => type.startsWith('image/')

function typeOf(bytes: Uint8Array): string | null {
  if (bytes[0] === 0x1f && bytes[1] === 0x8b) return 'application/gzip'
  const isJson = () => /^\uFEFF?\s*[[{]/.test(new TextDecoder().decode(bytes.subarray(0, 1024)))
  return paperTypeOf(bytes) ?? (isJson() ? 'application/json' : null)
}

/**
 * Refuses what a bucket is not for, by the first bytes: names and types are the sender's word. Answers the type under
 * which the file is kept. Buckets without a list take papers of all kinds.
 */
export function checkContent(bytes: Uint8Array, claimed: string, allowed: readonly string[] | null): string {
  const refuse = (code: string, message: string) => new Refusal(415, code, message, 'invalid_mime_type')
  if (!allowed) {
    if (isHarmful(bytes))
      throw refuse('file_may_harm', 'This file is a program or a web page. Neither is kept here.')
    return claimed
  }
  if (!allowed.includes(claimed)) throw refuse('file_kind_not_kept', `mime type ${claimed} is not supported`)
  const found = typeOf(bytes)
  // Phones and browsers mix up the kinds of pictures.
  if (found && (allowed.includes(found) || (isPicture(found) && allowed.some(isPicture)))) return found
  throw refuse(
    'file_is_something_else',
    `The content of this file is not what its type says (${claimed}). Save it anew and try again.`,
  )
}
