const entities: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' }
const longestTag = 3000
const decode = (text: string) =>
  text
    .replace(/&(#x[0-9a-f]+|#\d+|[a-z]+);/gi, (whole, name: string) => {
      if (!name.startsWith('#')) return entities[name.toLowerCase()] ?? whole
      const code = /^#x/i.test(name) ? Number.parseInt(name.slice(2), 16) : Number(name.slice(1))
      return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : ''
    })
    .replace(/\s+/g, ' ')
    .trim()

/** Goes through the page once: one pattern for whole tags would begin anew at each of thousands that never end. */
function* metaTags(html: string): Generator<string> {
  const opening = /<meta\b/gi
  for (let found = opening.exec(html); found; found = opening.exec(html)) {
    const end = html.indexOf('>', found.index)
    if (end < 0) return
    if (end - found.index < longestTag) yield html.slice(found.index, end + 1)
    opening.lastIndex = end
  }
}

/** What a page tells of itself to those who link to it. */
export function readPageHead(html: string): { title: string; image: string } {
  const told = new Map<string, string>()
  for (const tag of metaTags(html)) {
    const read = (name: string) => {
      const [, , double, single, bare] =
        new RegExp(`\\s(${name})\\s*=\\s*(?:"([^"]*)"|'([^']*)'|([^\\s>]+))`, 'i').exec(tag) ?? []
      return double ?? single ?? bare ?? ''
    }
    const name = (read('property') || read('name')).toLowerCase()
    if (name && !told.has(name)) told.set(name, decode(read('content')))
  }
  const [, heading = ''] = /<title[^<>]*>([^<]{0,1000})/i.exec(html) ?? []
  return {
    title: (told.get('og:title') || told.get('twitter:title') || decode(heading)).slice(0, 300),
    image: told.get('og:image:secure_url') || told.get('og:image') || told.get('twitter:image') || '',
  }
}
