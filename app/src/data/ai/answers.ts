import { isRecord, ownValue } from '@/shared/utils/plain'

/** Why there is no answer. "locked" waits for the person's password, "off" for their decision. */
export type AiFailure =
  | 'off'
  | 'locked'
  | 'notSignedIn'
  | 'network'
  | 'invalidKey'
  | 'rateLimited'
  | 'unavailable'
  | 'badResponse'
  | 'aborted'

export function failureOfStatus(status: number): AiFailure {
  if (status === 401 || status === 403) return 'invalidKey'
  if (status === 429) return 'rateLimited'
  return status >= 500 ? 'unavailable' : 'badResponse'
}

const listOf = (value: unknown, key: string): unknown[] => {
  const list = ownValue(value, key)
  return Array.isArray(list) ? list : []
}
const textOf = (value: unknown): string | null => {
  const text = ownValue(value, 'text')
  return typeof text === 'string' ? text : null
}

/** What the model wrote, out of the body that its provider answers. */
export function extractAiResponseText(provider: string, body: unknown): string | null {
  if (provider === 'anthropic') {
    const part = listOf(body, 'content').find(
      (one) => ownValue(one, 'type') === 'text' && textOf(one) !== null,
    )
    return textOf(part)
  }
  if (provider === 'gemini') {
    const parts = listOf(ownValue(listOf(body, 'candidates')[0], 'content'), 'parts')
    return parts.map((part) => textOf(part) ?? '').join('') || null
  }
  if (provider === 'openai') {
    const text = ownValue(ownValue(listOf(body, 'choices')[0], 'message'), 'content')
    return typeof text === 'string' && text ? text : null
  }
  return null
}

const parse = (text: string): unknown => {
  try {
    return JSON.parse(text)
  } catch {
    return null // Prose; the caller looks further or answers that nothing came.
  }
}

/** The JSON in a model's text, also between sentences or in a block of code. */
export function readJsonAnswer(text: string): object | null {
  const begins = text.search(/[{[]/)
  if (begins < 0) return null
  const ends = Math.max(text.lastIndexOf('}'), text.lastIndexOf(']')) + 1
  const found = parse(text) ?? parse(text.slice(begins, ends)) ?? parse(text.slice(text.indexOf('{'), ends))
  return isRecord(found) || Array.isArray(found) ? found : null
}
