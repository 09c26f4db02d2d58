/** Null for what is no address. `URL.parse` does the same, but Safari before 18 lacks it. */
export function parseUrl(text: string, base?: string): URL | null {
  try {
    return new URL(text, base)
  } catch {
    return null
  }
}
