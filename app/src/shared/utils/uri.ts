/** Decodes percent escapes; a malformed one gives the fallback instead of an error. */
export function safeDecodeURIComponent(value: unknown, fallback = ''): string {
  if (typeof value !== 'string' || !value) return fallback
  try {
    return decodeURIComponent(value)
  } catch {
    return fallback
  }
}
