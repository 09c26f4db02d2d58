/** Mail programs make links of "evil.example": a joiner behind the dot prevents it. */
const withoutLinks = (text: string) => text.replace(/[.:@](?=\S)/g, '$&\u2060')

/** What people typed, fit for a subject. */
export const plainName = (value: unknown, fallback: string): string => {
  const name = (typeof value === 'string' ? value : '').replace(/[\p{Cc}\p{Cf}\p{Zl}\p{Zp}\s]+/gu, ' ').trim()
  const short = name.length > 80 ? `${name.slice(0, 79)}…` : name
  return withoutLinks(short) || fallback
}

/** Words to somebody who may not know their sender: nothing in them is a link. Empty for anything but a text. */
export const plainText = (value: unknown): string =>
  withoutLinks((typeof value === 'string' ? value : '').replace(/[^\P{C}\n]+/gu, ' ').trim())
