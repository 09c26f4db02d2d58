/** People are called by their whole name, its first or its last word; "anna" also where only "anna.falk@film.de" is known. */
const formsOf = (name: string) => {
  const own = name.split('@')[0] ?? ''
  const words = name.split(/\s+/)
  const short = name.includes('@') ? [own, own.split(/[._-]/)[0]] : [words[0], words.at(-1)]
  return [name, ...short].flatMap((form) => form || [])
}

/** Whom "@" and the beginning of a name can mean: "fa" offers Anna Falk, too. */
export const findCalled = (typed: string, names: readonly string[]): string[] =>
  names.filter(
    (name) => ` ${name}`.toLowerCase().includes(` ${typed.toLowerCase()}`) && name.length > typed.length,
  )

const isWordPart = (character: string | undefined) => !!character && /[\p{L}\p{N}]/u.test(character)

export interface TextPart {
  text: string
  isMention: boolean
}

/** Parts the text where somebody is called with "@" and their name. */
export function splitMentions(text: string, names: readonly string[]): TextPart[] {
  const forms = [...new Set(names.flatMap(formsOf))].sort((a, b) => b.length - a.length)
  const parts: TextPart[] = []
  let start = 0
  for (let at = text.indexOf('@'); at >= 0; at = text.indexOf('@', at + 1)) {
    if (isWordPart(text[at - 1])) continue // An "@" within a word belongs to an address.
    const rest = text.slice(at + 1).toLowerCase()
    const called = forms.find((form) => rest.startsWith(form.toLowerCase()) && !isWordPart(rest[form.length]))
    if (!called) continue
    const end = at + 1 + called.length
    if (at > start) parts.push({ text: text.slice(start, at), isMention: false })
    parts.push({ text: text.slice(at, end), isMention: true })
    start = end
  }
  if (start < text.length) parts.push({ text: text.slice(start), isMention: false })
  return parts
}

/** Whether somebody among these people is called: "@Anna Falk" calls no other Anna. */
export function mentions(text: string, name: string, names: readonly string[]): boolean {
  const own = formsOf(name).map((form) => `@${form.toLowerCase()}`)
  return splitMentions(text, names).some((part) => part.isMention && own.includes(part.text.toLowerCase()))
}
