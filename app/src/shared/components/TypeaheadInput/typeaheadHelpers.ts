/** Fills "{name}" in a translated text; what has no value stays as it is written. */
export function fillPlaceholders(fallback: string, text: unknown, vars?: Record<string, unknown>): string {
  if (typeof text !== 'string') return fallback
  if (!vars) return text
  return text.replace(/\{(\w+)\}/g, (written, name: string) => {
    const value = Object.hasOwn(vars, name) ? vars[name] : undefined
    return value === undefined || value === null ? written : String(value)
  })
}
