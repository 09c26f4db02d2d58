/** What people typed, fit for a subject. Mail programs make links of "evil.example": a joiner behind the dot prevents it. */
export const plainName = (value: unknown, fallback: string): string => {
  const name = (typeof value === 'string' ? value : '').replace(/[\p{Cc}\p{Cf}\p{Zl}\p{Zp}\s]+/gu, ' ').trim()
  const short = name.length > 80 ? `${name.slice(0, 79)}…` : name
  return short.replace(/[.:@](?=\S)/g, '$&\u2060') || fallback
}
