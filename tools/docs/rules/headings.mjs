// One title opens a document, and no level is left out below it.
import { headingsOf } from '../documents.mjs'

export default function* headings(documents) {
  for (const document of documents) {
    const { path, lines } = document
    const found = headingsOf(document)
    // A title may stand in a centred block.
    const first = lines.find(({ is, text }) => is !== 'matter' && text.trim() && !/^<div\b[^>]*>$/.test(text))
    if (found[0]?.level !== 1 || found[0].line !== first?.number)
      yield { path, line: first?.number ?? 1, text: 'begin with the title: # …' }
    for (const [index, { level, line, title }] of found.entries()) {
      if (!index) continue
      if (level === 1) yield { path, line, text: `"${title}" is a second title: write ##` }
      else if (level > found[index - 1].level + 1) yield { path, line, text: `"${title}" leaves out a level` }
    }
  }
}
