const entities: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

/** Two marks are known: **bold** and *italic*. Nothing else that somebody typed becomes markup. */
const formatted = (text: string): string =>
  text
    .replace(/[&<>"']/g, (sign) => entities[sign] ?? sign)
    .replace(/\*\*([^*]+)\*\*|\*([^*]+)\*/g, (_, bold?: string, italic?: string) =>
      bold ? `<strong>${bold}</strong>` : `<em>${italic}</em>`,
    )

const kinds = [
  { tag: 'ul', item: /^[ \t]*-\s+(\S.*)$/ },
  { tag: 'ol', item: /^[ \t]*\d+\.\s+(\S.*)$/ },
] as const

/** Writes as HTML what people typed as the body of a mail: lines that begin with "-" or "1." become lists. */
export function renderMailBodyHtml(text: string): string {
  if (!text) return ''
  const runs: { tag: 'ul' | 'ol' | 'p'; lines: string[] }[] = []
  for (const line of text.split(/\r\n|\r|\n/)) {
    const kind = kinds.find(({ item }) => item.test(line))
    const tag = kind?.tag ?? 'p'
    const content = formatted(kind?.item.exec(line)?.[1] ?? line)
    const last = runs.at(-1)
    if (last?.tag === tag) last.lines.push(content)
    else runs.push({ tag, lines: [content] })
  }
  return runs
    .map(({ tag, lines }) =>
      tag === 'p'
        ? `<p>${lines.join('<br>')}</p>`
        : `<${tag}>${lines.map((line) => `<li>${line}</li>`).join('')}</${tag}>`,
    )
    .join('')
}
